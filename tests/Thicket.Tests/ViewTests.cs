/*
 * Runs the view command in a temporary directory and checks that the screenshot is the only file
 * it leaves there, apart from those directly in a folder named cache.
 */
namespace Thicket.Tests;

[Trait("Starts", "servers")]
public sealed class ViewTests : IDisposable
{
    private readonly DirectoryInfo _home = Directory.CreateTempSubdirectory("view");

    public void Dispose() => _home.Delete(recursive: true);

    [Fact]
    public async Task A_view_leaves_what_the_player_has_as_it_was()
    {
        using var view = StartedProgram.In(_home, "view NativePopupView --language en --shot shot.png");
        await view.WaitForExitAsync(TestContext.Current.CancellationToken);

        Assert.Equal(["shot.png"], _home.GetFiles("*", SearchOption.AllDirectories).Where(static file => file.Directory!.Name != "cache").Select(static file => file.Name));
    }
}
