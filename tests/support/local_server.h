/*
 * A small HTTP server on the loopback address, for tests of code that makes requests. The
 * constructor opens the port and starts a thread, which sends one fixed answer to each client in
 * turn until the server is stopped.
 */
#pragma once

#include <gtest/gtest.h>

#include <netinet/in.h>
#include <thread>
#include <unistd.h>

// Answers every request alike, and notes the method of each.
class LocalServer {
public:
    explicit LocalServer(const std::string &status, const std::string &location = "/",
                         const std::string &body = "")
    {
        // Port 0 lets the system pick a free one, which getsockname() then tells.
        sockaddr_in own{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
        socklen_t size = sizeof own;
        EXPECT_EQ(bind(listener, reinterpret_cast<sockaddr *>(&own), size), 0);
        getsockname(listener, reinterpret_cast<sockaddr *>(&own), &size);
        listen(listener, 8);
        host = "127.0.0.1:" + std::to_string(ntohs(own.sin_port));
        address = "http://" + host + '/';
        thread = std::thread(&LocalServer::serve, this,
                             "HTTP/1.0 " + status + " \r\nLocation: " + location + "\r\n\r\n" + body);
    }

    // Must be called once before the object goes, as destroying a thread that was not joined ends
    // the program.
    std::string stopAndTellMethods()
    {
        // Makes the waiting accept() fail, which ends the loop in serve(). The texts are read only
        // after the join, because the thread writes them without a lock.
        shutdown(listener, SHUT_RDWR);
        thread.join();
        close(listener);
        return methods;
    }

    std::string host, address;
    std::string requests; // all as they came; to be read once it has stopped

private:
    void serve(const std::string &answer)
    {
        for (int client; (client = accept(listener, nullptr, nullptr)) >= 0; close(client)) {
            char request[4096] = {};
            recv(client, request, sizeof request - 1, 0);
            requests += request;
            // Just the first letter: a GET followed by a POST gives "GP".
            methods += request[0];
            send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
        }
    }

    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    std::string methods;
    std::thread thread;
};
