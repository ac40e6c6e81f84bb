/*
 * Starts the real program in an empty home folder and checks the permissions of the Thicket folder
 * that it creates there.
 */
using System.Runtime.Versioning;

namespace Thicket.Tests;

[Trait("Starts", "servers")]
public sealed class OwnFolderTests : IDisposable
{
    private readonly DirectoryInfo _home = Directory.CreateTempSubdirectory("own");

    public void Dispose() => _home.Delete(recursive: true);

    /// <summary>Codes, payments and the player's events lie there in files that anybody could read.</summary>
    [Fact]
    [UnsupportedOSPlatform("windows")]
    public async Task Other_users_cannot_look_into_the_folder_of_the_game()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "There, the user's own folder is closed to others.");
        // The folder is examined only after the program has exited, when it has surely finished
        // setting it up.
        using var program = StartedProgram.In(_home, "server rest 0");
        await program.WaitForExitAsync(TestContext.Current.CancellationToken);
        // The comparison is exact: the owner may read, write and enter (octal 700), and a single
        // bit for group or others fails the test.
        Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute, File.GetUnixFileMode(Path.Combine(_home.FullName, "Thicket")));
    }
}
