/*
 * Checks that protected values survive restarts, damaged or locked files and a second open game,
 * and that they are not readable in the files. Restart plays the next start of the program: it
 * runs a check inside a new Runtime over the same folder. Most tests store a value, disturb the
 * files and read it again that way. Files gives access to the stored files by their sorted
 * position.
 */
using System.Runtime.Versioning;
using Game.Platform.Preferences;
using Game.Testing;

namespace Game.Platform.Tests.Preferences;

public sealed class ProtectedPreferencesTests : RuntimeTest
{
    private const string Token = "a-very-secret-token";

    /// <summary>
    /// Ordinal order makes 0 the copy, 1 the data and 2 the key. The folder is listed anew on each
    /// use, so positions may shift once files are added or deleted.
    /// </summary>
    private string[] Files => [.. Directory.GetFiles(Runtime.Options.PersistentFolder).Order(StringComparer.Ordinal)];

    [Fact]
    public void Secrets_outlive_the_program_unread_by_others()
    {
        Runtime.Current.Get<ProtectedPreferences>().SetString("token", Token);
        BackupPrefs.SetString("token", "copy");
        Assert.Equal(["protected.copy", "protected.dat", "protected.key"], Files.Select(Path.GetFileName));
        foreach (var file in Files)
        {
            Assert.DoesNotContain(Token, File.ReadAllText(file));
            if (!OperatingSystem.IsWindows())
                Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
        }

        Restart(static () => Assert.Equal((Token, "copy"), (Runtime.Current.Get<ProtectedPreferences>().GetString("token"), BackupPrefs.GetString("token"))));
        // Clearing the backup values must leave the protected token untouched.
        BackupPrefs.Clear();
        Restart(static () => Assert.Equal((Token, "none"), (Runtime.Current.Get<ProtectedPreferences>().GetString("token"), BackupPrefs.GetString("token", "none"))));
        Assert.Empty(Logged);
    }

    [Fact]
    public void One_damaged_file_costs_no_account()
    {
        Runtime.Current.Get<ProtectedPreferences>().SetString("token", Token);
        // Both paths are taken before any damage. Either file may be damaged without losing the
        // token.
        foreach (var file in (string[])[Files[1], Files[2]])
        {
            Damage(file);
            Restart(static () => Assert.Equal(Token, Read("token")));
        }

        var damaged = Damage(Files[1]);
        // With the data damaged and the copy gone, nothing can be restored: the game starts empty
        // and can save again, but the damaged bytes are kept under a name ending in .unreadable.
        File.Delete(Files[0]);
        Restart(static () =>
        {
            Assert.Equal("", Read("token"));
            Runtime.Current.Get<ProtectedPreferences>().SetString("token", "new");
        });
        Assert.Equal(damaged, File.ReadAllBytes(Files.Single(static file => file.EndsWith(".unreadable", StringComparison.Ordinal))));
        Restart(static () => Assert.Equal("new", Read("token")));

        static byte[] Damage(string file)
        {
            var content = File.ReadAllBytes(file);
            // Flipping a single bit is enough to make the content invalid.
            content[^1] ^= 1;
            File.WriteAllBytes(file, content);
            return content;
        }
    }

    /// <summary>They may belong to another user, or a virus scanner holds them.</summary>
    [Fact]
    public void Accounts_that_cannot_be_read_for_now_are_kept()
    {
        Runtime.Current.Get<ProtectedPreferences>().SetString("token", Token);
        Restart(() =>
        {
            // The new runtime first asks for its preferences while both files are locked, so
            // loading fails though the files are intact.
            using (new FileStream(Files[0], FileMode.Open, FileAccess.Read, FileShare.None))
            using (new FileStream(Files[1], FileMode.Open, FileAccess.Read, FileShare.None))
                Assert.Equal("", Read("token"));

            // This value must not reach the files, or it would replace the accounts that could not
            // be read.
            Runtime.Current.Get<ProtectedPreferences>().SetString("token", "new");
        });

        Restart(static () => Assert.Equal(Token, Read("token")));
    }

    /// <summary>It does if the game was first started by an administrator.</summary>
    [Fact]
    [UnsupportedOSPlatform("windows")]
    public void Accounts_whose_folder_belongs_to_somebody_else_are_not_taken_for_missing()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows() || Environment.IsPrivilegedProcess, "This user may read everything.");
        Runtime.Current.Get<ProtectedPreferences>().SetString("token", Token);
        var (folder, isClosed) = (Runtime.Options.PersistentFolder, false);
        var rights = File.GetUnixFileMode(folder);
        File.SetUnixFileMode(folder, UnixFileMode.None);
        // Only noted here and asserted once the rights are back, so a failed check does not leave
        // the folder closed.
        Restart(() => isClosed = Runtime.Current.Get<ProtectedPreferences>().IsClosed);
        File.SetUnixFileMode(folder, rights);
        Assert.True(isClosed);
    }

    /// <summary>Both games are new on this device, and each has just received its account.</summary>
    [Fact]
    public void Two_open_games_keep_the_accounts_of_both()
    {
        // Both sets are loaded before anything is stored. Each write must therefore keep what the
        // other game has written since; for the shared key the later value, Bob, wins.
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
    }

    private static string Read(string key) => Runtime.Current.Get<ProtectedPreferences>().GetString(key);

    private void Restart(Action check)
    {
        using var next = new Runtime(Runtime.Options);
        // Entering makes the new runtime current, so the check and Read reach its preferences and
        // not those of the test's own runtime.
        using (next.Enter())
            check();
    }
}
