/*
 * Checks that ModelLibrary stores the mesh it makes in the cache folder and makes it again when
 * the stored file is damaged. Load starts a new runtime each time, so two loads share nothing but
 * the folder on disk.
 */
using Engine.Sculpting;

namespace Engine.Tests.Sculpting;

public sealed class ModelLibraryTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("models").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void MeshesAreKeptOnDiskAndDamagedOnesMadeAgain()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "models"));
        File.WriteAllText(Path.Combine(_folder, "models", "Ball.xml"), """<Model triangles="500"><Ball at="0 0 0" size="1"/></Model>""");
        var made = Load();

        var kept = Assert.Single(Directory.GetFiles(Path.Combine(_folder, "cache", "models")));
        Assert.Equal(made, Load());

        // Cuts the file to its first 1000 bytes. The length check below then shows that it was
        // written anew.
        File.WriteAllBytes(kept, File.ReadAllBytes(kept)[..1000]);
        Assert.Equal(made, Load());
        Assert.True(new FileInfo(kept).Length > 1000);
    }

    private int Load()
    {
        using var runtime = new Runtime(new RuntimeOptions { ContentFolder = _folder, CacheFolder = Path.Combine(_folder, "cache") });
        return runtime.Get<ModelLibrary>().Load("Ball").Mesh.VertexCount;
    }
}
