/*
 * Answers item and loadout requests by handing the visiting player's account to the rule classes,
 * and as a match part writes consumables and gem balance into the profile in Enter and charges for
 * purchases in Leave.
 */
using Backend.Hosting;
using Backend.Matches;
using Backend.Teams;
using Game.Account.Items;
using Game.Account.Routes;
using Protos;

namespace Backend.Items;

/// <summary>Equips players' characters with items.</summary>
internal sealed class ItemHandler(Visit visit) : IPlayerItems, ILoadouts, IMatchPart
{
    public async Task<DefaultAnswer> SwapLoadoutItems(SwapLoadoutItemsArgs args)
    {
        // A character without a loadout yields null here, which is refused like a wrong id, before
        // the swap touches the account.
        if (LoadoutRules.Find(visit.Account, args.CharKey)?.LoadoutId != args.LoadoutId)
            throw new RequestException(QuenzaCodes.NotFound, $"{args.CharKey} has another loadout.");

        LoadoutRules.Swap(visit.Account, args.LoadoutId, args.FromItemKey, args.ToItemKey);
        new TeamHandler(visit).ShowMember();
        return new DefaultAnswer();
    }

    public async Task<DefaultAnswer> MarkNotNew(DefaultArgs itemKey)
    {
        ItemRules.See(visit.Account, itemKey.Parameter);
        return new DefaultAnswer();
    }

    public async Task<GetLoadoutsAnswer> GetLoadouts(DefaultArgs args) => new() { DataLoadouts = visit.Account.Loadouts.Data };

    public void Enter(GetPlayerProfileAnswer profile, DataGameMode mode) =>
        (profile.ConsumablesConfig, profile.GemBalance) = (MedKitRules.Describe(visit.Account), MedKitRules.GetPurse(visit.Account));

    /// <summary>
    /// Passes on just the number of purchases, so their contents play no part in the charge.
    /// </summary>
    public void Leave(PlayerExitArgs result) => MedKitRules.Pay(visit.Account, result.ConsumablesPurchases.Count);
}
