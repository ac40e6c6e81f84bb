using Backend.Hosting;
using Game.Account.Ads;
using Game.Account.Cheats;
using Game.Account.Rewards;
using Game.Account.Routes;
using Protos;

namespace Backend.Cheats;

/// <summary>Helps whoever tries the game out.</summary>
internal sealed class CheatHandler(Cheat cheat) : ICheats
{
    private readonly Visit _visit = cheat.Visit;

    public async Task<RewardList> GiveMultipleRewards()
    {
        Reward[] rewards =
        [
            new() { Category = RewardCategory.Currency, Type = "soft", Amount = 1000 },
            new() { Category = RewardCategory.Currency, Type = "hard", Amount = 100 },
            new() { Category = RewardCategory.Chest, Type = "chest_1", Amount = 1 },
            new() { Category = RewardCategory.Character, Type = _visit.Account.Inventory.Data.SelectedCharId, Amount = 10 },
        ];
        RewardRules.Earn(_visit.Account, rewards, _visit.Now);
        return new RewardList { Rewards = { rewards } };
    }

    public async Task<RewardList> GiveRewards(RewardList wanted)
    {
        if (_visit.Options.Names is { } names && wanted.Rewards.SelectMany(names.Rewards.CheckPresent).FirstOrDefault() is { } mistake)
            throw new RequestException(QuenzaCodes.BadRequest, mistake.Text);

        return new RewardList { Rewards = { RandomRewards.Earn(_visit.Account, wanted.Rewards, _visit.Now, _visit.Random) } };
    }

    public async Task<DefaultAnswer> SetAdsSegment(DefaultInt32Args segment)
    {
        if (!Enum.IsDefined((AdsSegment)segment.Parameter))
            throw new RequestException(QuenzaCodes.BadRequest, $"There is no segment {segment.Parameter}.");

        var section = _visit.Account.Get<DataAdsSegment>();
        section.Replace(new DataAdsSegment { Segment = segment.Parameter });
        _visit.Send(IAds.SegmentReceived, section.Data);
        return new DefaultAnswer();
    }
}
