using Engine.Tests.Assets;

namespace Engine.Tests.Storage;

public sealed class UnsavedFilesTests : ContentFolderFixture
{
    private string SettingsFolder => Runtime.Options.PersistentFolder;

    /// <summary>The game tries again with each change, and keeps many files in this folder: the log would fill with the same warning.</summary>
    [Fact]
    public void A_folder_that_takes_no_files_costs_one_line_until_it_does()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(SettingsFolder)!);
        Close();
        var preferences = Runtime.Current.Get<PreferenceStore>();
        Save(3);
        AtomicFile.TryWrite("Downloads", Path.Combine(SettingsFolder, "downloads", "a"), static _ => { });
        Assert.Contains(SettingsFolder, Assert.Single(Logged), StringComparison.Ordinal);

        File.Delete(SettingsFolder);
        Save(1);
        Assert.Single(Logged);
        Directory.Delete(SettingsFolder, recursive: true);
        Close();
        Save(2);
        Assert.Equal(2, Logged.Count);
        File.Delete(SettingsFolder);

        void Close() => File.WriteAllText(SettingsFolder, "");

        void Save(int times)
        {
            for (; times > 0; times--)
            {
                preferences.SetInt("a", preferences.GetInt("a") + 1);
                Runtime.SetPaused(true);
                Runtime.SetPaused(false);
            }
        }
    }

    /// <summary>The other files in the folder can be written, so each file that fails gets its own warning.</summary>
    [Fact]
    public void A_file_that_cannot_be_written_speaks_for_itself()
    {
        foreach (var name in (string[])["a", "a", "b"])
        {
            Directory.CreateDirectory(Path.Combine(SettingsFolder, name, "in the way"));
            AtomicFile.TryWrite(name, Path.Combine(SettingsFolder, name), static _ => { });
        }

        Assert.Equal(["a", "b"], Logged.Select(static line => line[..1]));
        Assert.Empty(Directory.GetFiles(SettingsFolder));
    }
}
