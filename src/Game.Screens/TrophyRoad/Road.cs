using Engine.Ui;
using Game.Metagame;
using Game.Metagame.Rewards;
using Game.Metagame.TrophyRoad;
using Game.Screens.Characters;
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
    private const float StepsToSign = 2;

    private readonly Derived<RoadStep?> _next;
    private readonly Derived<string> _follower;
    private ShownCharacter? _shownFollower;
    private int _bestBefore;

    protected Road()
    {
        _next = new(() => FindNext() is { } trophies ? Steps.FirstOrDefault(step => step.Trophies == trophies && step.HasReward) : null);
        _follower = new(FindFollower);
    }

    [Dependency] protected partial MetagameCacheCollection Caches { get; }
    [Dependency] protected partial MetagameTrophyRoadClient Client { get; }

    [Bind] public abstract IReadOnlyList<RoadStep> Steps { get; }

    /// <summary>What there is now, the most of this season, and what has been fetched.</summary>
    public abstract int Trophies { get; }
    public abstract int BestTrophies { get; }
    public abstract int Claimed { get; }

    /// <summary>Where a sign stands behind the last step, which leads to the road of another animal.</summary>
    [Bind] public float Sign => End + StepsToSign;

    /// <summary>That animal: one for which rewards wait, or else the one that has the most to win. None for a player who has no other.</summary>
    [Bind] public ShownCharacter? Follower => _follower.Value is not { Length: > 0 } id ? null : _shownFollower?.Id == id ? _shownFollower : _shownFollower = new ShownCharacter(id);

    /// <summary>The animal whose road it is; empty for the player's own.</summary>
    public virtual string CharId => "";

    /// <summary>The player, whose last trophies are counted when he looks.</summary>
    public RoadRunner Runner => field ??= new([.. Steps.Select(static step => step.Trophies)], () => Trophies);

    [Bind] public float Place => Runner.Place;
    [Bind] public float End => Steps.Count - 1;

    /// <summary>Where he was at his best.</summary>
    [Bind] public float BestPlace => MathF.Max(Place, PlaceOf(Runner.IsHeld ? Math.Min(BestTrophies, _bestBefore) : BestTrophies));

    [Bind] public int ShownTrophies => Runner.Score;

    /// <summary>The only reward that can be fetched now.</summary>
    public RoadStep? Next => _next.Value;

    /// <summary>Where there is something to do, or to look forward to: the next reward.</summary>
    public float Goal => Next?.Index ?? Steps.FirstOrDefault(step => step.HasReward && step.Trophies > Math.Max(Trophies, Claimed))?.Index ?? Steps.Count - 1;

    /// <summary>The place that a number of trophies reaches.</summary>
    public float PlaceOf(int trophies) => Runner.PlaceOf(trophies);

    /// <summary>A step is the first on this road that has something for an animal, and so has brought it.</summary>
    internal virtual bool Brings(string animal, RoadStep step) => false;

    /// <summary>Stands where the player was before he won his last trophies.</summary>
    /// <param name="bestBefore">The most that he had then.</param>
    public void Hold(int gain, int bestBefore)
    {
        _bestBefore = bestBefore;
        Runner.Hold(Trophies - gain);
    }

    /// <summary>Fetches <see cref="Next"/>.</summary>
    public abstract Task<CollectedRewards> Collect();

    /// <summary>The trophies of the step whose reward can be fetched.</summary>
    protected abstract int? FindNext();

    private string FindFollower() =>
        Caches.InventoryCache.GetAllRewardsToCollect().Find(animal => animal != CharId)
        ?? Caches.InventoryCache.GetUnlockedCharacters().Where(animal => animal.Id != CharId).MinBy(static animal => animal.Trophies)?.Id
        ?? "";
}
