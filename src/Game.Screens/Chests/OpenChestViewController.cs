using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Chests;

/// <summary>A chest that the player opens.</summary>
/// <param name="Placement">Where he does so, for reports.</param>
public sealed record ChestOpening(MetagameChest Chest, string Placement);

/// <summary>Opens one chest.</summary>
[Screen]
public sealed partial class OpenChestViewController : ChestCeremonyController, IAbout<ChestOpening>
{
    private ChestOpening _model = null!;

    Type IAbout.ModelType => typeof(ChestOpening);
    void IAbout.Take(object model) => _model = (ChestOpening)model;

    private protected override async Task Play() => await OpenChest(_model.Chest, _model.Placement);

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        CharacterRules.Earn(account, "cat", 40);
        account.Wallet.EarnGold(1200);
        account.Chests.Data.MatchChests.Add(new DataChest { Type = "chest_3", League = 3, UnlockTimestamp = 1 });
    }

    [Sample]
    private static ChestOpening Sample() => new(ChestRules.Find(Runtime.Current.Get<Game.Metagame.MetagameCacheCollection>().Account, ChestType.MatchChest, 0)!, "sample");
}
