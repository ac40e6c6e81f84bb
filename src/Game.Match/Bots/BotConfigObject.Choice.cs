using Game.Match.Animals;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Collections;
using Protos;

namespace Game.Match.Bots;

public sealed partial class BotConfigObject
{
    /// <summary>Contains at least one range. The first one is the fallback.</summary>
    [Field] private List<BotRange> _botRanges = [];

    /// <summary>Returns the profiles of the highest range that these trophies reach.</summary>
    public BotProfileObject? GetProfilesByTrophies(int trophies, out BotStrategy strategy)
    {
        // If several ranges are equal, the first one is used.
        var reached = _botRanges.Where(range => range.MinTrophies <= trophies).MaxBy(static range => range.MinTrophies);
        strategy = (reached ?? _botRanges[0]).Strategy;
        return ProfileOf(reached);
    }

    /// <summary>Returns the profiles of a strategy's last range. If there is none, of the next weaker strategy.</summary>
    public BotProfileObject? GetProfilesByStrategy(BotStrategy strategy) => ProfileOf(_botRanges.FindLast(range => range.Strategy <= strategy) ?? _botRanges[0]);

    public SkillCategory GetRandomGuardWeaponCategory() => GuardWeaponWeight.Keys.RandomWithWeight(GuardWeaponWeight.Values, GameCore.GameRandom);

    public SkillRarity GetRandomGuardWeaponRarity() => GuardRarityWeight.Keys.RandomWithWeight(GuardRarityWeight.Values, GameCore.GameRandom);

    private BotProfileObject? ProfileOf(BotRange? range) => range != null && range.BotProfile.Exists() ? range.BotProfile : _botRanges[0].BotProfile;
}
