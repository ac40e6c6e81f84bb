using Engine.Tests.Assets;

namespace Engine.Tests.Storage;

public sealed class PreferencesTests : ContentFolderFixture
{
    private string SavedFile => Path.Combine(Runtime.Options.PersistentFolder, "preferences.json");

    [Fact]
    public void ValuesOutliveTheProgram()
    {
        var preferences = Runtime.Current.Get<PreferenceStore>();
        preferences.SetInt("int", -5);
        preferences.SetFloat("float", 2);
        preferences.SetString("text", "小猫 \"a\"");
        preferences.SetInt("gone", 1);
        preferences.Delete("gone");
        Assert.Equal(-5, preferences.GetInt("int"));
        Assert.False(File.Exists(SavedFile));
        Runtime.SetPaused(true);

        var restarted = Restart();
        Assert.Equal((-5, 2f, "小猫 \"a\""), (restarted.GetInt("int"), restarted.GetFloat("float"), restarted.GetString("text")));
        Assert.Equal((7, "x", false), (restarted.GetInt("gone", 7), restarted.GetString("int", "x"), restarted.Has("gone")));
        Assert.Single(Directory.GetFiles(Runtime.Options.PersistentFolder));
    }

    [Theory]
    [InlineData("")]
    [InlineData("{\"a\": 1")]
    [InlineData("{\"a\": 1, \"b\": []}")]
    [InlineData("[1]")]
    public void ABrokenFileStartsAfresh(string content)
    {
        Directory.CreateDirectory(Runtime.Options.PersistentFolder);
        File.WriteAllText(SavedFile, content);
        Assert.False(Runtime.Current.Get<PreferenceStore>().Has("a"));
        Assert.Single(Logged);
        Runtime.Current.Get<PreferenceStore>().SetInt("a", 2);
        Runtime.Quit();
        Assert.Equal(2, Restart().GetInt("a"));
        Assert.Equal(content, File.ReadAllText(SavedFile + ".unreadable"));
    }

    /// <summary>A player who hosts at home joins a friend in a second instance of the game, and closes both one after the other.</summary>
    [Fact]
    public void Two_open_games_keep_what_each_of_them_has_changed()
    {
        var home = Runtime.Current.Get<PreferenceStore>();
        home.SetInt("both", 1);
        home.SetInt("gone", 1);
        Runtime.SetPaused(true);
        using (var friend = new Runtime(Runtime.Options))
        {
            var store = friend.Get<PreferenceStore>();
            store.SetInt("friend", 2);
            store.SetInt("both", 2);
            store.Delete("gone");
        }

        home.SetInt("home", 3);
        Runtime.Quit();
        var restarted = Restart();
        Assert.Equal((2, 2, 3, false), (restarted.GetInt("both"), restarted.GetInt("friend"), restarted.GetInt("home"), restarted.Has("gone")));
    }

    [Fact]
    public void What_a_full_disk_did_not_take_is_written_later()
    {
        var preferences = Runtime.Current.Get<PreferenceStore>();
        Directory.CreateDirectory(SavedFile);
        preferences.SetInt("early", 1);
        Runtime.SetPaused(true);
        Assert.Single(Logged);
        Directory.Delete(SavedFile);
        File.WriteAllText(SavedFile, "{\"other\": true}");
        preferences.SetInt("late", 2);
        Runtime.Quit();
        var restarted = Restart();
        Assert.Equal((1, 2, 1), (restarted.GetInt("early"), restarted.GetInt("late"), restarted.GetInt("other")));
    }

    private PreferenceStore Restart()
    {
        using var next = new Runtime(Runtime.Options);
        return next.Get<PreferenceStore>();
    }
}
