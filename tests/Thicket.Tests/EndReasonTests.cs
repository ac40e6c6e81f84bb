using System.Runtime.Versioning;

namespace Thicket.Tests;

/// <summary>A user who starts the game with a mistake in its files reads what to mend, without a stack trace.</summary>
[Trait("Starts", "servers")]
public sealed class EndReasonTests : IDisposable
{
    private readonly DirectoryInfo _home = Directory.CreateTempSubdirectory("end");

    public void Dispose() => _home.Delete(recursive: true);

    /// <summary>Some of these commands wait for a match, which never begins because of the mistake.</summary>
    [Theory]
    [InlineData("view Lesson.1 --shot shot.png")]
    [InlineData("view Match --shot shot.png")]
    [InlineData("view Moments --shot shot.png")]
    [InlineData("--mode solo")]
    [InlineData("join localhost --mode solo")]
    [InlineData("server")]
    public Task A_mistake_in_the_content(string arguments) => AssertNamesMistake(arguments, "bots/Bots.set.xml", "<item key=\"guard\"");

    /// <summary>Commands without a picture do not load the animals' looks, and must not report these missing parts as mistakes.</summary>
    [Theory]
    [InlineData("accounts")]
    [InlineData("rehearse")]
    public async Task A_mistake_in_an_animal(string arguments)
    {
        var said = await AssertNamesMistake(arguments, "animals/rhino/Rhino.set.xml", "<CharacterObject");
        Assert.DoesNotContain("animals/bat", said, StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("--mode solo")]
    [InlineData("server")]
    public Task A_damaged_bundle_in_place_of_the_content(string arguments)
    {
        File.WriteAllText(Path.Combine(_home.FullName, "content"), "Half of what was to be copied, and nothing that anybody could read.");
        return AssertEnds(arguments, "content is of no use. It is no bundle.", exitCode: 3);
    }

    /// <summary>Started again and again, the server would say so once a second.</summary>
    [Theory]
    [InlineData("accounts", "accounts.db")]
    [InlineData("server", "accounts.db")]
    [InlineData("accounts", "server.pfx")]
    [InlineData("server", "server.pfx")]
    public Task Damaged_files_wait_for_the_operator(string arguments, string file)
    {
        File.WriteAllText(Path.Combine(_home.CreateSubdirectory("Thicket").FullName, file), "no database and no certificate");
        return AssertEnds(arguments, $"{file} is damaged", exitCode: 3);
    }

    /// <summary>An operator has restored a backup, and has forgotten to give it to the server's user.</summary>
    [Theory]
    [InlineData("server.pfx")]
    [InlineData("room.key")]
    [InlineData("orders")]
    [InlineData("")]
    [UnsupportedOSPlatform("windows")]
    public async Task Closed_files_wait_for_the_operator(string name)
    {
        Assert.SkipWhen(OperatingSystem.IsWindows() || Environment.IsPrivilegedProcess, "This user may read everything.");
        var path = Path.Combine(_home.CreateSubdirectory("Thicket").FullName, name);
        if (name.Contains('.', StringComparison.Ordinal))
            File.WriteAllText(path, "x");
        else
            Directory.CreateDirectory(path);

        var mode = File.GetUnixFileMode(path);
        File.SetUnixFileMode(path, UnixFileMode.None);
        try
        {
            await AssertEnds("accounts", $"This program runs for {Environment.UserName}", exitCode: 3);
        }
        finally
        {
            File.SetUnixFileMode(path, mode);
        }
    }

    [Theory]
    [InlineData("accounts.db")]
    [InlineData("server.pfx")]
    public Task A_folder_in_place_of_a_file(string file)
    {
        _home.CreateSubdirectory($"Thicket/{file}");
        return AssertEnds("accounts", $"{file} is a folder", exitCode: 3);
    }

    [Theory]
    [InlineData("build-content nowhere")]
    [InlineData("publish nowhere")]
    public Task A_folder_that_there_is_not(string arguments) => AssertEnds(arguments, "There is no \"nowhere\"");

    /// <summary>The account server once ended with a stack trace, and match servers waited without a word.</summary>
    [Theory]
    [InlineData("accounts", "NATS_ADDR=nats:/10.0.0.1:4222")]
    [InlineData("server", "NATS_ADDR=http://10.0.0.1:4222")]
    [InlineData("server", "ETCD_ADDR=http://10.0.0.1:2379,http://10.0.0.2:23x79")]
    public Task A_mistyped_address_in_the_settings(string arguments, string setting) =>
        AssertEnds(arguments, $"The environment variable {setting.Split('=')[0]} contains \"{setting.Split('=', ',')[^1]}\"", exitCode: 3, setting);

    [Theory]
    [InlineData("x7/y9")]
    [InlineData("x7,y9")]
    public async Task A_password_with_a_special_character_in_an_address(string password)
    {
        var reason = await AssertEnds("server", "In a password, write characters such as / and , as %2F and %2C", exitCode: 3, $"NATS_ADDR=nats://ann:{password}@10.0.0.1:4222");
        Assert.DoesNotContain("x7", reason);
        Assert.DoesNotContain("y9", reason);
    }

    private Task<string> AssertNamesMistake(string arguments, string file, string element)
    {
        var content = Path.GetFullPath(ContentFolder.Find());
        foreach (var original in Directory.EnumerateFiles(content, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(_home.FullName, "content", Path.GetRelativePath(content, original));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.CreateSymbolicLink(copy, original);
        }

        var path = Path.Combine(_home.FullName, "content", file);
        var text = File.ReadAllText(path);
        File.Delete(path);
        File.WriteAllText(path, text.Replace(element, $"{element} wisdom=\"3\"", StringComparison.Ordinal));
        return AssertEnds(arguments, "has no field \"wisdom\"", exitCode: 3);
    }

    private async Task<string> AssertEnds(string arguments, string reason, int exitCode = 1, params string[] settings)
    {
        using var program = StartedProgram.In(_home, arguments, settings);
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(TestContext.Current.CancellationToken);
        limit.CancelAfter(TimeSpan.FromMinutes(1));
        try
        {
            var said = await program.StandardError.ReadToEndAsync(limit.Token);
            Assert.Contains(reason, said, StringComparison.Ordinal);
            Assert.DoesNotContain("   at ", said, StringComparison.Ordinal);
            await program.WaitForExitAsync(limit.Token);
            Assert.Equal(exitCode, program.ExitCode);
            return said;
        }
        finally
        {
            program.Kill();
        }
    }
}
