using Engine.Ui;

namespace Game.Screens.Navigation;

/// <summary>Loads a screen in small steps while the player is at home, so that it opens at once. Mark subclasses with <see cref="InMenusAttribute"/>.</summary>
internal abstract partial class Preparation : IDisposable
{
    private bool _isOver;

    /// <param name="quiet">Seconds at home before this preparation starts. Different values keep them from running at the same time.</param>
    protected Preparation(double quiet) => Prepare(quiet).Forget();

    [Dependency] protected partial Menus Menus { get; }
    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>Steps to run, one in a frame. None of them may hold up a frame for long.</summary>
    protected virtual IReadOnlyList<Action> Parts => [];

    /// <summary>Names of the templates to load ahead, with the pictures in them.</summary>
    protected virtual IReadOnlyList<string> Templates => [];

    public void Dispose() => _isOver = true;

    private async Task Prepare(double quiet)
    {
        await GameTask.Delay(quiet, Clock.Unscaled);
        if (_isOver)
            return;

        // Read both now: after the last part, the game may restart without an account.
        var (parts, templates) = (Parts, Templates);
        foreach (var part in parts)
        {
            if (_isOver || !Menus.IsAtHome)
                return;

            part();
            await GameTask.NextFrame();
        }

        foreach (var name in templates)
        {
            if (_isOver || !Menus.IsAtHome)
                return;

            await DrawPictures(Assets.Load<SceneObject>(name)!);
        }
    }

    private async Task DrawPictures(SceneObject template)
    {
        foreach (var picture in template.GetComponentsInChildren<Image>(includeInactive: true).Select(static image => image.Sprite).Distinct().ToArray())
        {
            if (!picture.Exists() || picture.IsAtHand || picture.Prepare() is not { IsCompleted: false } drawing)
                continue;

            await GameTask.Until(() => drawing.IsCompleted);
            if (_isOver || !Menus.IsAtHome)
                return;

            _ = picture.Texture;
        }

        await GameTask.NextFrame();
    }
}
