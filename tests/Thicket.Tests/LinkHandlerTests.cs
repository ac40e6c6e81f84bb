/*
 * Checks when the game makes itself the desktop's handler for its links, and what it writes into
 * its desktop entry. Register passes a temporary folder and a fake of the desktop's command to
 * LinkHandler.RegisterOnDesktop, and _handler holds what that fake answers. A test sets _handler
 * or an earlier entry first, registers, and then reads both.
 */
using Thicket.Play;

namespace Thicket.Tests;

public sealed class LinkHandlerTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("entries");
    private string? _handler = "";

    private string Entry => Path.Combine(_folder.FullName, "thicket.desktop");

    public void Dispose() => _folder.Delete(recursive: true);

    [Fact]
    public void The_desktop_opens_the_game_for_links_that_nobody_else_wants()
    {
        Register("/opt/my \"games\"/100%/Thicket");
        // Quotes in the path are escaped and its percent sign is doubled, so 100% becomes 100%%,
        // while %u stays single as the placeholder for the link.
        Assert.Contains("""
            Exec="/opt/my \\"games\\"/100%%/Thicket" %u
            """.Trim(), File.ReadAllLines(Entry));
        Assert.Equal("thicket.desktop", _handler);
    }

    [Theory]
    [InlineData("other.desktop")]
    [InlineData(null)]
    public void Another_program_keeps_its_links_and_a_system_without_a_desktop_has_none(string? handler)
    {
        _handler = handler;
        Register("/opt/Thicket");
        Assert.False(File.Exists(Entry));
        Assert.Equal(handler, _handler);
    }

    [Fact]
    public void The_first_copy_of_the_game_keeps_the_links_until_it_is_gone()
    {
        var first = Path.Combine(_folder.FullName, "Thicket");
        File.WriteAllText(first, "");
        Register(first);
        Register("/opt/Thicket");
        Assert.Contains(first, File.ReadAllText(Entry), StringComparison.Ordinal);
        File.Delete(first);
        Register("/opt/Thicket");
        Assert.Contains("TryExec=/opt/Thicket", File.ReadAllLines(Entry));
    }

    /// <summary>
    /// Every command gets the present handler as its answer, and "default" replaces it first.
    /// </summary>
    private void Register(string program) => LinkHandler.RegisterOnDesktop(program, _folder.FullName, words =>
    {
        if (words[0] == "default")
            _handler = words[1];

        return _handler;
    });
}
