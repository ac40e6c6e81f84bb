using Protos;

namespace Game.Account.Chests;

/// <summary>The latest draw of a chest that can be re-rolled, with its price, for analytics.</summary>
/// <param name="ReRollPaidPrice">In gems. Like the other numbers, -1 if this was no re-roll or none can be bought.</param>
/// <param name="NextReRollPrice">The price of the next re-roll, in gems.</param>
public sealed record ReRollContent(
    string Id, ReRollData? FreeReRollData, ReRollData? PaidReRollData, OpeningType OpeningType, int ReRollPaidPrice, int NextReRollPrice, float LeagueMultiplier, float ReRollMultiplier)
{
    /// <summary>True if the player can re-roll, and so has not received the contents yet.</summary>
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
