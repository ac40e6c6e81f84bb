using Game.Screens.Results;

namespace Game.Screens.Hud;

/// <summary>The way out of a match to its results or the menus. Programs without menus do not provide one.</summary>
public sealed class MatchExit
{
    private readonly TaskCompletionSource _left = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>Completed when the player leaves.</summary>
    public Task Left => _left.Task;

    /// <summary>Whether the player has rejoined the match.</summary>
    public bool IsReturn { get; init; }

    /// <summary>Whether the player has no account that could receive trophies, gold and chests.</summary>
    public bool IsGuest { get; set; }

    /// <summary>The result of both teams, which the results screen can show again.</summary>
    public MatchOverview? Overview { get; set; }

    /// <summary>The player's result; none before the match is over for the player.</summary>
    public Observable<SummaryScreenModel?> Result { get; } = new();

    /// <summary>Raised when the phase of the match changes for the player.</summary>
    public event Action<HudLayout>? LayoutChanged;

    internal void See(HudLayout layout) => LayoutChanged?.Invoke(layout);

    public void Leave() => _left.TrySetResult();
}
