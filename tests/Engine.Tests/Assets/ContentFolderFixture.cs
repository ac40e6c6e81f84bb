/*
 * Sets up a temporary folder, a runtime working in it and a log of its messages, anew for each
 * test because xUnit builds the class each time, and takes them down in Dispose.
 */
namespace Engine.Tests.Assets;

/// <summary>Gives a test a runtime with an empty content folder to fill.</summary>
public abstract class ContentFolderFixture : IDisposable
{
    private readonly Runtime.Scope _scope;

    protected ContentFolderFixture()
    {
        Folder = Directory.CreateTempSubdirectory("content").FullName;
        Runtime = new Runtime(new RuntimeOptions
        {
            ContentFolder = Folder,
            PersistentFolder = Path.Combine(Folder, ".saved"),
            CacheFolder = Path.Combine(Folder, ".cache"),
        });
        _scope = Runtime.Enter();
        Runtime.Log.Received += entry => Logged.Add(entry.Text);
    }

    protected string Folder { get; }
    protected Runtime Runtime { get; }
    protected List<string> Logged { get; } = [];
    protected AssetDatabase Assets => Runtime.Current.Get<AssetDatabase>();

    public void Dispose()
    {
        // The folder goes last, as the runtime works in it until disposed; saved and cached data
        // lie inside and go with it.
        Runtime.Dispose();
        _scope.Dispose();
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    protected void Write(string file, string text)
    {
        var path = Path.Combine(Folder, file);
        // WriteAllText creates no folders, so a path such as ui/Door.xml needs this first.
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }
}
