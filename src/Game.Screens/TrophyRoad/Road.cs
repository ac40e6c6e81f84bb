using Engine.Ui;
using Game.Metagame;
using Game.Metagame.Rewards;
using Game.Metagame.TrophyRoad;
using Game.Screens.Characters;
using Protos;

namespace Game.Screens.TrophyRoad;

/// <summary>The state of a reward on a road.</summary>
public enum RewardState
{
    /// <summary>The player has too few trophies.</summary>
    Locked,

    /// <summary>The player has enough trophies, but has to claim an earlier reward first.</summary>
    Enabled,

    ReadyToCollect,
    Collected,
}

/// <summary>A road whose steps bring rewards for trophies: the player's own, or that of an animal.</summary>
/// <remarks>Places on it are measured in steps, no matter how many trophies lie between them: 2.5 is halfway from the third to the fourth.</remarks>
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

    /// <summary>The present trophies, the most of this season, and those whose rewards are claimed.</summary>
    public abstract int Trophies { get; }
    public abstract int BestTrophies { get; }
    public abstract int Claimed { get; }

    /// <summary>The place of the sign behind the last step, which leads to the road of another animal.</summary>
    [Bind] public float Sign => End + StepsToSign;

    /// <summary>The animal to which the sign leads: one with rewards to claim, or else the one with the fewest trophies. Null if there is no other.</summary>
    [Bind] public ShownCharacter? Follower => _follower.Value is not { Length: > 0 } id ? null : _shownFollower?.Id == id ? _shownFollower : _shownFollower = new ShownCharacter(id);

    /// <summary>The road's animal; empty for the player's own road.</summary>
    public virtual string CharId => "";

    /// <summary>The player's figure on the road, which moves on when the latest trophies are added.</summary>
    public RoadRunner Runner => field ??= new([.. Steps.Select(static step => step.Trophies)], () => Trophies);

    [Bind] public float Place => Runner.Place;
    [Bind] public float End => Steps.Count - 1;

    /// <summary>The best place of this season.</summary>
    [Bind] public float BestPlace => MathF.Max(Place, PlaceOf(Runner.IsHeld ? Math.Min(BestTrophies, _bestBefore) : BestTrophies));

    [Bind] public int ShownTrophies => Runner.Score;

    /// <summary>The step whose reward can be claimed now. There is at most one.</summary>
    public RoadStep? Next => _next.Value;

    /// <summary>The index of the most interesting step: the one with the next reward.</summary>
    public float Goal => Next?.Index ?? Steps.FirstOrDefault(step => step.HasReward && step.Trophies > Math.Max(Trophies, Claimed))?.Index ?? Steps.Count - 1;

    /// <summary>Converts a number of trophies into a place.</summary>
    public float PlaceOf(int trophies) => Runner.PlaceOf(trophies);

    /// <summary>Whether the step is the first one on this road with tokens of an animal, which then unlocked the animal itself.</summary>
    internal virtual bool Brings(string animal, RoadStep step) => false;

    /// <summary>Puts the player's figure where it was before the latest trophies.</summary>
    /// <param name="bestBefore">The most trophies of the season at that time.</param>
    public void Hold(int gain, int bestBefore)
    {
        _bestBefore = bestBefore;
        Runner.Hold(Trophies - gain);
    }

    /// <summary>Claims the reward of <see cref="Next"/>.</summary>
    public abstract Task<CollectedRewards> Collect();

    /// <summary>Returns the trophies of the step whose reward can be claimed; null if there is none.</summary>
    protected abstract int? FindNext();

    private string FindFollower() =>
        Caches.InventoryCache.GetAllRewardsToCollect().Find(animal => animal != CharId)
        ?? Caches.InventoryCache.GetUnlockedCharacters().Where(animal => animal.Id != CharId).MinBy(static animal => animal.Trophies)?.Id
        ?? "";
}
