using Game.Account;
using Game.Account.Chests;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Chests;

/// <summary>Applies the player's actions with chests, and sends them to the server.</summary>
/// <remarks>While the contents of a chest can be re-rolled, they are shown in
/// copies of the caches. The player gets them only when keeping them.</remarks>
public sealed partial class MetagameChestClient
{
    private readonly MetagameRewardClient _rewards = new();

    [Dependency] private partial IChests Chests { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial InFlight InFlight { get; }

    private PlayerAccount Account => Caches.Account;

    private long Now => Caches.Clock.Now();

    /// <exception cref="RequestException">The chest cannot unlock now, or the server refused.</exception>
    public Task UnlockMatchChest(int slot) => InFlight.Once(new Unlocking(slot), async () =>
    {
        ChestRules.StartUnlocking(Account, slot, Now);
        await Chests.StartUnlocking(new StartUnlockingChestArgs { Slot = slot });
    });

    /// <summary>Queues a chest to unlock after the present one.</summary>
    /// <exception cref="RequestException">The chest cannot be queued now, or the server refused.</exception>
    public Task QueueMatchChest(int slot) => InFlight.Once(new Unlocking(slot), async () =>
    {
        ChestRules.Enqueue(Account, slot, Now);
        await Chests.EnqueueChest(new EnqueueChestArgs { Slot = slot });
    });

    /// <summary>Opens a chest. If it is still locked, this costs gems.</summary>
    /// <param name="placement">The name of the screen, for analytics.</param>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<MetagameChestContent> Open(MetagameChest chest, string placement = "") => InFlight.Once(new Content(nameof(Open), chest.Origin, chest.Slot, chest.Type), async () =>
    {
        if (chest.Origin != ChestType.MatchChest)
        {
            var answer = chest.Origin == ChestType.FreeChest ? await Chests.OpenFreeChest() : await Chests.OpenShopChest(ArgsOf(chest, placement));
            return Show(chest, answer.Rewards, new DataChest { ChestId = answer.ChestId, ReRollId = answer.ReRollId, FreeReRollData = answer.FreeReRollData, PaidReRollData = answer.PaidReRollData }, 0);
        }

        var price = chest.GetPrice(Now);
        DataChest[] asked = [.. Account.Chests.Data.MatchChests.Select(static other => other.Clone())];
        var opened = await Chests.OpenMatchChest(new OpenChestArgs { Slot = chest.Slot, Gems = price });

        // Another chest may have begun to unlock while the request was under way. Keep that change, which the answer does not contain.
        var chests = Account.Chests.Data.MatchChests;
        int[] known = [.. Enumerable.Range(0, chests.Count).Where(place => place == chest.Slot || chests[place].Equals(asked[place]))];
        var content = Show(chest, opened.Rewards, opened.MatchChests[chest.Slot].Clone(), price);
        foreach (var place in known)
            Account.Chests.Data.MatchChests[place] = opened.MatchChests[place];

        Account.Chests.Touch();
        return content;
    });

    /// <summary>Replaces the contents by newly drawn ones. If no free re-roll is left, this costs gems.</summary>
    /// <inheritdoc cref="Open"/>
    public Task<MetagameChestContent> ReRoll(MetagameChest chest, string placement = "") => InFlight.Once(new Content(nameof(ReRoll), chest.Origin, chest.Slot, chest.Type), async () =>
    {
        var price = ReRollRules.GetPrice(Account, Find(chest).Data, Now);
        var answer = chest.Origin switch
        {
            ChestType.MatchChest => await Chests.ReRollMatchChest(ArgsOf(chest, placement)),
            ChestType.FreeChest => await Chests.ReRollFreeChest(),
            _ => await Chests.ReRollShopChest(ArgsOf(chest, placement)),
        };
        return Show(chest, answer.Rewards, new DataChest { ChestId = answer.ChestId, ReRollId = answer.ReRollId, FreeReRollData = answer.FreeReRollData, PaidReRollData = answer.PaidReRollData }, price);
    });

    /// <summary>Gives the player the contents that were drawn last.</summary>
    /// <inheritdoc cref="Open"/>
    public Task<MetagameChestContent> KeepLoot(MetagameChest chest, string placement = "") => InFlight.Once(new Content(nameof(KeepLoot), chest.Origin, chest.Slot, chest.Type), async () =>
    {
        var answer = chest.Origin switch
        {
            ChestType.MatchChest => await Chests.CommitMatchChestChanges(ArgsOf(chest, placement)),
            ChestType.FreeChest => await Chests.CommitFreeChestChanges(),
            _ => await Chests.CommitShopChestChanges(ArgsOf(chest, placement)),
        };
        return Show(chest, answer.Rewards, new DataChest(), 0);
    });

    /// <summary>Identifies the chest in a request. A bought chest has no slot, and gets an id only when it is first opened.</summary>
    private OpenChestArgs ArgsOf(MetagameChest chest, string placement) =>
        chest.Origin == ChestType.MatchChest ? new OpenChestArgs { Slot = chest.Slot } : new OpenChestArgs { Placement = placement, ChestId = Find(chest).ChestId is { Length: > 0 } id ? id : chest.Type };

    /// <summary>The chest's current state, since a login may have replaced all objects.
    /// Bought chests without an id are found by type, as the server does.</summary>
    private MetagameChest Find(MetagameChest chest)
    {
        var found = ChestRules.Find(Account, chest.Origin, chest.Slot) ?? chest;
        return found is { Origin: ChestType.ShopChest, ChestId: "" } ? ChestRules.FindShopChest(Account, found.Type) ?? found : found;
    }

    /// <param name="opened">The chest's re-rolls from the server's answer; empty once the player has the contents.</param>
    private MetagameChestContent Show(MetagameChest asked, IReadOnlyList<Reward> rewards, DataChest opened, int gems)
    {
        using var _ = Account.Hold();
        var (chest, now) = (Find(asked), Now);
        opened.Type = chest.Type;
        var reRoll = ReRollContent.Of(Account, chest.Data, opened, now);
        if (gems > 0)
            Account.Wallet.SpendGems(gems);

        if (!reRoll.IsReRollEnabled)
        {
            var news = ChestRules.Empty(chest, rewards, now);
            _rewards.Follow(rewards, new ShopCurrency(0, gems), news);
            return new MetagameChestContent(chest, rewards, news, reRoll, Caches);
        }

        // The gems are spent now. The rewards follow when the player keeps them.
        _rewards.ReportWallet(gems: -gems);
        (chest.Data.ChestId, chest.Data.ReRollId, chest.Data.FreeReRollData, chest.Data.PaidReRollData) = (opened.ChestId, opened.ReRollId, opened.FreeReRollData, opened.PaidReRollData);
        if (chest.Origin == ChestType.MatchChest)
            ChestRules.FinishUnlocking(chest, now);

        Account.Chests.Touch();
        var preview = Caches.CloneForRewards();
        return new MetagameChestContent(chest, rewards, ChestRules.Empty(ChestRules.Find(preview.Account, chest.Origin, chest.Slot)!, rewards, now), reRoll, preview);
    }

    private sealed record Unlocking(int Slot);

    private sealed record Content(string Wish, ChestType Origin, int Slot, string Type);
}
