using System.Diagnostics;

namespace Thicket.Tests;

[Trait("Starts", "servers")]
public sealed class ViewTests : IDisposable
{
    private readonly DirectoryInfo _home = Directory.CreateTempSubdirectory("view");

    public void Dispose() => _home.Delete(recursive: true);

    [Fact]
    public async Task A_view_leaves_what_the_player_has_as_it_was()
    {
        using var view = Start("NativePopupView");
        await view.WaitForExitAsync(TestContext.Current.CancellationToken);

        Assert.Equal(["shot.png"], _home.GetFiles("*", SearchOption.AllDirectories).Where(static file => file.Directory!.Name != "cache").Select(static file => file.Name));
    }

    /// <summary>The match never comes for which such a view waits.</summary>
    [Theory]
    [InlineData("Lesson.1")]
    [InlineData("Match")]
    [InlineData("Moments")]
    public async Task A_mistake_in_a_file_ends_the_view_that_needs_it(string name)
    {
        var content = Path.GetFullPath(ContentFolder.Find());
        foreach (var file in Directory.EnumerateFiles(content, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(_home.FullName, "content", Path.GetRelativePath(content, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.CreateSymbolicLink(copy, file);
        }

        var bots = Path.Combine(_home.FullName, "content", "bots", "Bots.set.xml");
        var text = await File.ReadAllTextAsync(bots, TestContext.Current.CancellationToken);
        File.Delete(bots);
        await File.WriteAllTextAsync(bots, text.Replace("<item key=\"guard\"", "<item key=\"guard\" wisdom=\"3\"", StringComparison.Ordinal), TestContext.Current.CancellationToken);

        using var view = Start(name);
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(TestContext.Current.CancellationToken);
        limit.CancelAfter(TimeSpan.FromMinutes(1));
        try
        {
            var said = await view.StandardError.ReadToEndAsync(limit.Token);
            Assert.Contains("has no field \"wisdom\"", said, StringComparison.Ordinal);
            await view.WaitForExitAsync(limit.Token);
            Assert.Equal(1, view.ExitCode);
        }
        finally
        {
            view.Kill();
        }
    }

    private Process Start(string name)
    {
        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Thicket"), ["view", name, "--language", "en", "--shot", Path.Combine(_home.FullName, "shot.png")])
        {
            WorkingDirectory = _home.FullName,
            RedirectStandardError = true,
        };
        start.Environment["XDG_DATA_HOME"] = _home.FullName;
        return Process.Start(start)!;
    }
}
