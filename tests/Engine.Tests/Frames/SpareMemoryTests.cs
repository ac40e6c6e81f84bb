using System.IO.MemoryMappedFiles;

namespace Engine.Tests.Frames;

public sealed class SpareMemoryTests
{
    /// <summary>
    /// Another thread may close a file while memory is released. Its addresses may then belong to new memory, which would lose its content.
    /// </summary>
    [Fact]
    public void Only_code_is_released_since_other_files_may_be_closed_meanwhile()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems release no files.");
        var path = Path.GetTempFileName();
        File.WriteAllBytes(path, new byte[Environment.SystemPageSize]);
        using (var file = MemoryMappedFile.CreateFromFile(path, FileMode.Open, mapName: null, capacity: 0, MemoryMappedFileAccess.Read))
        using (var view = file.CreateViewAccessor(0, 0, MemoryMappedFileAccess.Read))
        {
            view.ReadByte(0);
            SpareMemory.Release();
            var used = File.ReadLines("/proc/self/smaps").SkipWhile(line => !line.EndsWith(path, StringComparison.Ordinal)).First(static line => line.StartsWith("Rss:", StringComparison.Ordinal));
            Assert.DoesNotContain(" 0 kB", used, StringComparison.Ordinal);
        }

        File.Delete(path);
    }
}
