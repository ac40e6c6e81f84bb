using Game.Account.Events;
using Game.Metagame.Events;
using Protos;

namespace Game.Metagame.Tests.Events;

public sealed class SeasonalPictureTests : CacheTest
{
    [Fact]
    public void Pictures_follow_the_events_for_as_long_as_there_is_an_account()
    {
        Account.Get<GetPlayerCrateEventsAnswer>().Replace(new GetPlayerCrateEventsAnswer
        {
            PlayerCrateEvents = { new PlayerCrateEvent { IconAsset = "newyear", StartsAt = (ulong)Now, EndsAt = (ulong)Now + 60 } },
        });
        var groups = new List<string>();
        using var shown = new Reaction<string>(null, MetagameAssetGroupManager.Instance.GetAbTestAssetGroupKey, groups.Add);
        Runtime.Remove(service => service == Caches);
        Account.Get<GetPlayerCrateEventsAnswer>().Touch();
        Assert.Equal(["newyear", SeasonalArtRules.Default], groups);
        Assert.DoesNotContain(Logged, static entry => entry.Type >= LogType.Error);
    }
}
