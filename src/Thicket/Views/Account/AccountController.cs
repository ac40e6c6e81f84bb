/*
 * Presents the player's account as bound properties that are computed from the metagame caches at
 * each read, so the screen keeps no copy of the data. Lists become small row records that hold the
 * caches and a key, and look up their own values. The handlers take such a row back, and send the
 * matching request through Try, which returns at once and logs a refusal. Chests that are opened,
 * whether from a match or the shop, lead on to LootController. Sample fills an account with
 * made-up data, and LootController uses it too.
 */
using Engine;
using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Match.Animals;
using Game.Metagame;
using Game.Metagame.Characters;
using Game.Metagame.Chests;
using Game.Metagame.Leagues;
using Game.Metagame.Missions;
using Game.Metagame.Players;
using Game.Metagame.Shop;
using Game.Platform.Clock;
using Game.Screens.Navigation;
using Protos;

namespace Thicket.Views;

/// <summary>Shows the player's real account, with some of its functions.</summary>
[Screen]
internal sealed partial class AccountController : MenuController<AccountView>
{
    private const int MostAnimals = 5;
    private const int MostDeals = 3;
    /// <summary>
    /// Sent with a purchase and with the opening of a bought chest, but not with chests from
    /// matches.
    /// </summary>
    private const string Location = "account";

    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameInventoryClient Inventory { get; }
    [Dependency] private partial MetagamePlayerClient Player { get; }
    [Dependency] private partial MetagameChestClient ChestClient { get; }
    [Dependency] private partial MetagameMissionClient MissionClient { get; }
    [Dependency] private partial MetagameShopClient Shop { get; }

    [Bind] public string Name => Caches.PlayerCache.Name;
    [Bind] public int Trophies => Caches.PlayerCache.Trophies;
    [Bind] public int Gold => Caches.PlayerCache.Gold;
    [Bind] public int Gems => Caches.PlayerCache.Gems;
    [Bind] public Sprite? League => Assets.Load<LeaguesConfigObject>("LeaguesConfigData")!.GetLeagueObject(Caches.PlayerCache.League)?.Sprite;

    [Bind]
    public IReadOnlyList<OwnAnimal> Animals
    {
        get
        {
            var all = Assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharactersData;
            // The limit comes after the sorting, so the order decides which animals appear at all.
            // The selected one gets no special place, and can therefore be missing from the list.
            return [.. Caches.InventoryCache.SortedCharacterObjects(all, static animal => animal.Key, null, selectedFirst: false, foundCharactersFirst: true).Take(MostAnimals).Select(animal => new OwnAnimal(Caches, animal))];
        }
    }

    /// <summary>
    /// Makes a row for each slot, even an empty one. The row keeps the number of the slot instead
    /// of the chest, so it shows whatever the slot holds when it is read.
    /// </summary>
    [Bind] public IReadOnlyList<ChestPlace> Chests => [.. Enumerable.Range(0, Caches.ChestCache.MatchChests.Count).Select(slot => new ChestPlace(Caches, slot))];
    /// <summary>
    /// Passes on only the ID, because ShownMission finds the mission again at each read.
    /// </summary>
    [Bind] public IReadOnlyList<ShownMission> Missions => [.. Caches.MissionsCache.GetTodayMissions().Where(static mission => !mission.IsSubscriberOnly).Select(mission => new ShownMission(Caches, mission.Id))];
    /// <summary>
    /// Products without rewards must be dropped here, because Deal.Reward takes the first reward
    /// and would throw. The filter runs before the limit, so unsuitable products do not use up
    /// places.
    /// </summary>
    [Bind] public IReadOnlyList<Deal> Deals => [.. Caches.ShopCache.GetAllNonHiddenProducts().Where(static product => product is { IsIap: false, IsLocked: false } && product.Rewards.Any()).Take(MostDeals).Select(product => new Deal(Caches, product))];

    [Bind] public int Level => Caches.InventoryCache.GetSelectedCharacter()?.Level ?? 0;
    /// <summary>
    /// False when no level is unlocked, or none of the unlocked ones is in the configuration:
    /// NextLevel is null then, the price 0 and CanUpgrade false.
    /// </summary>
    [Bind] public bool HasUpgrade => NextLevel != null;
    /// <summary>
    /// The pattern reads NextLevel once and keeps it, so the check and the price concern the same
    /// level.
    /// </summary>
    [Bind] public int UpgradePrice => NextLevel is { } level ? UpgradeRules.GetPrice(Caches.Account, Selected, level, Now) : 0;
    [Bind] public bool CanUpgrade => NextLevel is { } level && UpgradeRules.CanBuy(Caches.Account, Selected, level, Now);

    private string Selected => Caches.InventoryCache.SelectedCharId;
    private long Now => Caches.Clock.Now();

    /// <summary>The cheapest available upgrade.</summary>
    private ConfigCharUpgradeLevel? NextLevel => Caches.InventoryCache.GetCharacterUpgrade(Selected).Upgrades.LevelsUnlocked
        .Select(Caches.Account.Config.CharacterUpgradeConfig.GetConfigCharUpgradeLevel).OfType<ConfigCharUpgradeLevel>()
        .MinBy(level => UpgradeRules.GetPrice(Caches.Account, Selected, level, Now));

    [Handler]
    private void Choose(OwnAnimal animal)
    {
        // A locked animal stays in the list but cannot be chosen, so a touch on it sends nothing.
        if (!animal.IsLocked)
            Try(() => Player.ChangePlayerChar(animal.Character.Key));
    }

    /// <summary>
    /// Determines the cheapest level anew when it runs, instead of keeping the one shown before.
    /// Expects HasUpgrade to be true.
    /// </summary>
    [Handler] private void Upgrade() => Try(() => Inventory.UpgradeCharacterLevel(Selected, NextLevel!));

    /// <summary>Starts to unlock a chest, queues it behind another one, or opens it, whichever is next.</summary>
    [Handler]
    private void Touch(ChestPlace place) => Try(async () =>
    {
        // ChestPlace.CanWait asks the same two questions to choose icon and price. Change both
        // together, or the slot will promise something other than what a touch does.
        if (Caches.ChestCache.CanUnlockMatchChest(place.Slot))
            await ChestClient.UnlockMatchChest(place.Slot);
        else if (Caches.ChestCache.CanEnqueueMatchChest(place.Slot))
            await ChestClient.QueueMatchChest(place.Slot);
        else
            Present<LootController>(await ChestClient.Open(place.Chest)).Forget();
    });

    [Handler] private void Claim(ShownMission mission) => Try(() => MissionClient.ClaimMission(mission.Id));

    /// <summary>Buys a product. Chests are opened at once.</summary>
    [Handler]
    private void Buy(Deal deal) => Try(async () =>
    {
        // Must finish first, because the chest is looked up in the cache afterwards. If the
        // purchase is refused, the exception skips the opening.
        await Shop.Purchase(Location, deal.Product);
        // Takes the last chest of the shop, and only that one. With an empty list no popup
        // appears.
        if (Caches.ChestCache.ShopChests is [.., var chest])
            Present<LootController>(await ChestClient.Open(chest, Location)).Forget();
    });

    [Sample]
    internal static void Sample(PlayerAccount account)
    {
        var now = Runtime.Current.Get<SafeClock>().Now();
        account.Player.Data.Name = "Ann";
        (account.Player.Data.League, account.Player.Data.Trophies) = (3, 214);
        account.Wallet.EarnGold(12480);
        account.Wallet.EarnGems(350);
        // The first animal is among these three, so the account owns it before it is selected
        // below.
        foreach (var character in account.Config.CharacterConfig.Chars.Take(3))
            CharacterRules.Earn(account, character.Id, 5);

        CharacterRules.Select(account, account.Config.CharacterConfig.Chars[0].Id);
        // The four slots are added before the three chests are won.
        account.Chests.Data.MatchChests.Add(Enumerable.Range(0, 4).Select(static _ => new DataChest()));
        for (var i = 0; i < 3; i++)
            ChestRules.Win(account, $"chest_{i + 1}", league: 1, secondsToOpen: 0);

        ChestRules.StartUnlocking(account, 0, now);
        string[] missions = ["use_medkits", "kill_animals", "upgrade_chars", "win_round"];
        // The position in the array serves as difficulty: 0 for "use_medkits" up to 3 for
        // "win_round". Only "kill_animals", at position 1, gets a score of 100, the others 1. The
        // types double as IDs, so they must differ from each other.
        account.Missions.Data.Missions.Add(missions.Select((type, place) => new Mission { Id = type, Type = type, Difficulty = place, Score = place == 1 ? 100 : 1, Expiration = (ulong)now + 3600 }));
    }

    /// <summary>
    /// Lets a handler return without waiting for the server. Whatever TryNow does not catch ends up
    /// in Forget.
    /// </summary>
    private static void Try(Func<Task> act) => TryNow(act).Forget();

    /// <summary>Needs no rollback after a refusal, because the next login loads the state of the server.</summary>
    private static async Task TryNow(Func<Task> act)
    {
        // The call itself is inside the block too, so a refusal thrown before the first await is
        // also caught. Exceptions of other types pass through, so that programming errors are not
        // logged as mere refusals.
        try
        {
            await act();
        }
        catch (Exception refusal) when (refusal is RequestException or PaymentException)
        {
            Log.Warning($"That did not work: {refusal.Message}");
        }
    }
}
