using Game.Match.Animals;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Collections;
using Protos;

namespace Game.Match.Bots;

public sealed partial class BotConfigObject
{
    /// <summary>At least one; the first stands in where none fits.</summary>
    [Field] private List<BotRange> _botRanges = [];

    /// <summary>The bots of the highest range that a number of trophies reaches.</summary>
    public BotProfileObject? GetProfilesByTrophies(int trophies, out BotStrategy strategy)
    {
        // Of equal ranges, the first one counts.
        var reached = _botRanges.Where(range => range.MinTrophies <= trophies).MaxBy(static range => range.MinTrophies);
        strategy = (reached ?? _botRanges[0]).Strategy;
        return ProfileOf(reached);
    }

    /// <summary>The bots of the last range of a strategy, or of the next weaker one that there is.</summary>
    public BotProfileObject? GetProfilesByStrategy(BotStrategy strategy) => ProfileOf(_botRanges.FindLast(range => range.Strategy <= strategy) ?? _botRanges[0]);

    public SkillCategory GetRandomGuardWeaponCategory() => GuardWeaponWeight.Keys.RandomWithWeight(GuardWeaponWeight.Values, GameCore.GameRandom);

    public SkillRarity GetRandomGuardWeaponRarity() => GuardRarityWeight.Keys.RandomWithWeight(GuardRarityWeight.Values, GameCore.GameRandom);

    private BotProfileObject? ProfileOf(BotRange? range) => range != null && range.BotProfile.Exists() ? range.BotProfile : _botRanges[0].BotProfile;
}
