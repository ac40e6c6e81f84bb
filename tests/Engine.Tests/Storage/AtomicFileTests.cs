using Engine.Tests.Assets;

namespace Engine.Tests.Storage;

public sealed class AtomicFileTests : ContentFolderFixture
{
    [Fact]
    public void A_file_is_replaced_although_somebody_reads_it_at_that_moment()
    {
        var path = Path.Combine(Folder, "saved");
        AtomicFile.Write(path, static file => file.WriteByte(1));
        var file = File.OpenRead(path);
        var reader = new Thread(() =>
        {
            Thread.Sleep(50);
            file.Dispose();
        });
        reader.Start();
        AtomicFile.Write(path, static file => file.WriteByte(2));
        reader.Join();

        Assert.Equal([2], File.ReadAllBytes(path));
        Assert.Equal([path], Directory.GetFiles(Folder));
    }
}
