using Game.Screens.Results;

namespace Game.Screens.Hud;

/// <summary>Where players go who have seen enough of a match; programs that know no such place have none.</summary>
public sealed class MatchExit
{
    private readonly TaskCompletionSource _left = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>Ends once the player leaves.</summary>
    public Task Left => _left.Task;

    /// <summary>The player was in the match before, and comes back to it.</summary>
    public bool IsReturn { get; init; }

    /// <summary>How two teams stood at the end, for those who want to look at it once more.</summary>
    public MatchOverview? Overview { get; set; }

    /// <summary>What the match has brought the player; none before it is over for him.</summary>
    public Observable<SummaryScreenModel?> Result { get; } = new();

    /// <summary>Tells those who follow the player what he has to do with the match from now on.</summary>
    public event Action<HudLayout>? LayoutChanged;

    internal void See(HudLayout layout) => LayoutChanged?.Invoke(layout);

    public void Leave() => _left.TrySetResult();
}
