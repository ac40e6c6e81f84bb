namespace Game.Screens.Navigation;

/// <summary>Makes something ready while the player looks at home, piece by piece, so that it opens at once. Mark it with <see cref="InMenusAttribute"/>.</summary>
internal abstract partial class Preparation : IDisposable
{
    private bool _isOver;

    /// <param name="quiet">How many seconds he has been there by then, so that each has its turn.</param>
    protected Preparation(double quiet) => Prepare(quiet).Forget();

    [Dependency] protected partial Menus Menus { get; }

    /// <summary>None of them may hold up a frame for long.</summary>
    protected abstract IReadOnlyList<Action> Parts { get; }

    public void Dispose() => _isOver = true;

    private async Task Prepare(double quiet)
    {
        await GameTask.Delay(quiet, Clock.Unscaled);
        if (_isOver)
            return;

        foreach (var part in Parts)
        {
            if (_isOver || !Menus.IsAtHome)
                return;

            part();
            await GameTask.NextFrame();
        }
    }
}
