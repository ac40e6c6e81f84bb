/*
 * Checks up to which second after the end of a saga map a finished match still counts, by the
 * number of levels that SagaMapRules.FinishMatch changes.
 */
using Game.Account.Configuration;
using Game.Account.Missions;
using Game.Account.SagaMaps;
using Game.Account.Shop;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Game.Account.Tests.SagaMaps;

public sealed class SagaMapRulesTests
{
    /// <summary>
    /// The match is taken to have begun SecondsOfMatch before its finish: a beginning at 1000, the
    /// end itself, still counts, and one at 1001 does not.
    /// </summary>
    [Theory]
    [InlineData(PromotionRules.SecondsOfMatch, 1)]
    [InlineData(PromotionRules.SecondsOfMatch + 1, 0)]
    public void A_match_counts_if_it_began_before_the_end_of_the_map(int secondsAfterEnd, int changedLevels)
    {
        const int end = 1000;
        var account = new PlayerAccount(new MetagameConfigCollection(new ConfigGameInfo(), end));
        account.Get<SagaMap>().Replace(new SagaMap
        {
            Id = "1",
            Expiration = new Timestamp { Seconds = end },
            Levels = { new SagaMapLevel { Level = 1, Unlocked = true } },
            Missions = { new SagaMapMission { Level = 1, Type = MetagameMissionsType.WinRound, TargetScore = 2 } },
        });
        Assert.Equal(changedLevels, SagaMapRules.FinishMatch(account, new PlayerExitArgs { RankPosition = 1 }, end + secondsAfterEnd).Count);
    }
}
