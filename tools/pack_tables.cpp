// Turns the readable tables into the files that the game reads:
//
//     pack_tables OUTPUT_FOLDER TABLE.xml...
#include "data/tables/table_file.h"
#include <cstdio>
#include <exception>
#include <filesystem>
#include <fstream>
#include <iterator>

static std::string read(const std::filesystem::path &path)
{
    std::ifstream file(path, std::ios::binary);
    file.exceptions(std::ios::failbit);
    return {std::istreambuf_iterator<char>(file), {}};
}

int main(int count, char **arguments)
try {
    if (count < 3)
        return std::fputs("pack_tables OUTPUT_FOLDER TABLE.xml...\n", stderr), 2;
    const std::filesystem::path folder = arguments[1];
    std::filesystem::create_directories(folder);
    for (int i = 2; i < count; ++i) {
        const std::filesystem::path source = arguments[i];
        std::ofstream file(folder / source.stem().concat(".bin"), std::ios::binary);
        file << packTable(read(source));
        if (!file.flush())
            throw std::runtime_error("cannot write " + source.stem().string());
    }
} catch (const std::exception &error) {
    std::fprintf(stderr, "pack_tables: %s\n", error.what());
    return 1;
}
