using Game.Platform.Preferences;
using Game.Testing;

namespace Game.Platform.Tests.Preferences;

public sealed class ProtectedPreferencesTests : RuntimeTest
{
    private const string Token = "a-very-secret-token";

    private string[] Files => [.. Directory.GetFiles(Runtime.Options.PersistentFolder).Order(StringComparer.Ordinal)];

    [Fact]
    public void Secrets_outlive_the_program_unread_by_others()
    {
        Runtime.Current.Get<ProtectedPreferences>().SetString("token", Token);
        BackupPrefs.SetString("token", "copy");
        Assert.Equal(["protected.dat", "protected.key"], Files.Select(Path.GetFileName));
        foreach (var file in Files)
        {
            Assert.DoesNotContain(Token, File.ReadAllText(file));
            if (!OperatingSystem.IsWindows())
                Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
        }

        Restart(static () => Assert.Equal((Token, "copy"), (Runtime.Current.Get<ProtectedPreferences>().GetString("token"), BackupPrefs.GetString("token"))));
        BackupPrefs.Clear();
        Restart(static () => Assert.Equal((Token, "none"), (Runtime.Current.Get<ProtectedPreferences>().GetString("token"), BackupPrefs.GetString("token", "none"))));
        Assert.Empty(Logged);
    }

    [Fact]
    public void A_changed_file_opens_no_account_and_is_set_aside()
    {
        Runtime.Current.Get<ProtectedPreferences>().SetString("token", Token);
        var content = File.ReadAllBytes(Files[0]);
        content[^1] ^= 1;
        File.WriteAllBytes(Files[0], content);
        Restart(static () =>
        {
            Assert.Equal("", Runtime.Current.Get<ProtectedPreferences>().GetString("token"));
            Runtime.Current.Get<ProtectedPreferences>().SetString("token", "new");
        });
        Assert.Equal(content, File.ReadAllBytes(Files[1]));
        Restart(static () => Assert.Equal("new", Runtime.Current.Get<ProtectedPreferences>().GetString("token")));
    }

    /// <summary>Both games are new on this device, and each has just received its account.</summary>
    [Fact]
    public void Two_open_games_keep_the_accounts_of_both()
    {
        var home = Runtime.Current.Get<ProtectedPreferences>();
        Restart(() =>
        {
            var friend = Runtime.Current.Get<ProtectedPreferences>();
            home.SetString("home", "1");
            friend.SetString("friend", "2");
            home.SetString("name", "Ann");
            friend.Delete("none");
            friend.SetString("name", "Bob");
        });
        Restart(static () => Assert.Equal(("1", "2", "Bob"), (Read("home"), Read("friend"), Read("name"))));

        static string Read(string key) => Runtime.Current.Get<ProtectedPreferences>().GetString(key);
    }

    private void Restart(Action check)
    {
        using var next = new Runtime(Runtime.Options);
        using (next.Enter())
            check();
    }
}
