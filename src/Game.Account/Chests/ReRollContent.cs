using Protos;

namespace Game.Account.Chests;

/// <summary>What the player has just done with a chest whose contents he may draw again, and what that cost; for reports.</summary>
/// <param name="ReRollPaidPrice">In gems. This and the others are -1 where no second draw was made, or none is for sale.</param>
/// <param name="NextReRollPrice">What the next draw would cost.</param>
public sealed record ReRollContent(
    string Id, ReRollData? FreeReRollData, ReRollData? PaidReRollData, OpeningType OpeningType, int ReRollPaidPrice, int NextReRollPrice, float LeagueMultiplier, float ReRollMultiplier)
{
    /// <summary>The player may draw again, and has not got the contents yet.</summary>
    public bool IsReRollEnabled => FreeReRollData is { IsEnabled: true } || PaidReRollData is { IsEnabled: true };

    /// <param name="before">The chest before the draw.</param>
    /// <param name="chest">The chest after it.</param>
    public static ReRollContent Of(PlayerAccount account, DataChest before, DataChest chest, long now)
    {
        var type = GetOpeningType(before, chest);
        return type == OpeningType.Normal || chest.PaidReRollData is not { IsEnabled: true }
            ? new ReRollContent(chest.ReRollId, chest.FreeReRollData, chest.PaidReRollData, type, -1, -1, -1, -1)
            : new ReRollContent(
                chest.ReRollId, chest.FreeReRollData, chest.PaidReRollData, type, ReRollRules.GetPrice(account, before, now), ReRollRules.GetPrice(account, chest, now),
                ReRollRules.GetLeagueMultiplier(account, chest.Type), ReRollRules.GetMultiplier(account, before));
    }

    private static OpeningType GetOpeningType(DataChest before, DataChest chest) =>
        HasGrown(before.FreeReRollData, chest.FreeReRollData) ? OpeningType.FreeReRoll
        : HasGrown(before.PaidReRollData, chest.PaidReRollData) ? OpeningType.PaidReRoll
        : OpeningType.Normal;

    private static bool HasGrown(ReRollData? before, ReRollData? after) => before != null && after != null && after.UsedCount > before.UsedCount;
}
