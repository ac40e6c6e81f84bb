using Engine.Ui;
using Game.Metagame;
using Game.Metagame.Rewards;
using Game.Metagame.TrophyRoad;
using Protos;

namespace Game.Screens.TrophyRoad;

/// <summary>What a reward on a road waits for.</summary>
public enum RewardState
{
    /// <summary>More trophies.</summary>
    Locked,

    /// <summary>An earlier one, which has not been fetched.</summary>
    Enabled,

    ReadyToCollect,
    Collected,
}

/// <summary>A way of steps along which trophies lead: the player's own, or that of an animal.</summary>
/// <remarks>Places on it count in steps, however many trophies lie between two of them: 2.5 is halfway from the third to the fourth.</remarks>
public abstract partial class Road
{
    private const float SecondsBeforeGain = 0.4f;
    private const float SecondsOfGain = 1.25f;

    private readonly Derived<RoadStep?> _next;
    private readonly Observable<float?> _runner = new();
    private int _bestBefore;
    private Tween _running;

    protected Road() => _next = new(() => FindNext() is { } trophies ? Steps.FirstOrDefault(step => step.Trophies == trophies && step.HasReward) : null);

    [Dependency] protected partial MetagameCacheCollection Caches { get; }
    [Dependency] protected partial MetagameTrophyRoadClient Client { get; }

    [Bind] public abstract IReadOnlyList<RoadStep> Steps { get; }

    /// <summary>What there is now, the most of this season, and what has been fetched.</summary>
    public abstract int Trophies { get; }
    public abstract int BestTrophies { get; }
    public abstract int Claimed { get; }

    /// <summary>Where the player stands, or runs while his last trophies are counted.</summary>
    [Bind] public float Place => _runner.Value ?? PlaceOf(Trophies);

    [Bind] public float End => Steps.Count - 1;

    /// <summary>Where he was at his best.</summary>
    [Bind] public float BestPlace => MathF.Max(Place, PlaceOf(_runner.Value == null ? BestTrophies : Math.Min(BestTrophies, _bestBefore)));

    [Bind] public int ShownTrophies => _runner.Value is { } runner ? TrophiesAt(runner) : Trophies;

    /// <summary>The only reward that can be fetched now.</summary>
    public RoadStep? Next => _next.Value;

    /// <summary>Where there is something to do, or to look forward to: the next reward.</summary>
    public float Goal => Next?.Index ?? Steps.FirstOrDefault(step => step.HasReward && step.Trophies > Math.Max(Trophies, Claimed))?.Index ?? Steps.Count - 1;

    /// <summary>The place that a number of trophies reaches; the road ends at its last step.</summary>
    public float PlaceOf(int trophies)
    {
        var (low, high) = (0, Steps.Count - 1);
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            if (Steps[middle].Trophies <= trophies)
                low = middle;
            else
                high = middle - 1;
        }

        if (low >= Steps.Count - 1)
            return Math.Max(0, low);

        var (from, to) = (Steps[low].Trophies, Steps[low + 1].Trophies);
        return low + Math.Clamp((trophies - from) / (float)(to - from), 0, 1);
    }

    /// <summary>The player has trophies that have not been counted here.</summary>
    public bool IsHeld => _runner.Value != null;

    /// <summary>Stands where the player was before he won his last trophies.</summary>
    /// <param name="bestBefore">The most that he had then.</param>
    public void Hold(int gain, int bestBefore)
    {
        _bestBefore = bestBefore;
        _runner.Value = gain > 0 ? PlaceOf(Math.Max(0, Trophies - gain)) : null;
    }

    /// <summary>Runs from there to where he is now.</summary>
    /// <param name="owner">Goes on no longer than this.</param>
    public async Task Run(Component owner)
    {
        if (_runner.Value is not { } from)
            return;

        _running.Kill();
        _running = Tween.Value(from, PlaceOf(Trophies), SecondsOfGain, place => _runner.Value = place).Delay(SecondsBeforeGain).Ease(Ease.InOutSine).For(owner);
        await GameTask.Until(() => !_running.IsAlive);
        _runner.Value = null;
    }

    /// <summary>Fetches <see cref="Next"/>.</summary>
    public abstract Task<CollectedRewards> Collect();

    /// <summary>The trophies of the step whose reward can be fetched.</summary>
    protected abstract int? FindNext();

    private int TrophiesAt(float place)
    {
        var step = Math.Clamp((int)place, 0, Steps.Count - 1);
        return step == Steps.Count - 1 ? Trophies : (int)float.Lerp(Steps[step].Trophies, Steps[step + 1].Trophies, place - step);
    }
}
