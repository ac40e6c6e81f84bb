namespace Game.Screens.Hud;

/// <summary>Where players go who have seen enough of a match; programs that know no such place have none.</summary>
public sealed class MatchExit
{
    private readonly TaskCompletionSource _left = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>Ends once the player leaves.</summary>
    public Task Left => _left.Task;

    public void Leave() => _left.TrySetResult();
}
