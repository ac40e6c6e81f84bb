using Game.Account;
using Game.Account.Chests;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Chests;

/// <summary>Does what players want with their chests, and tells the server.</summary>
/// <remarks>While the contents can be drawn again they are shown in copies of the caches; the player gets them when he keeps them.</remarks>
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

    /// <summary>Lets a chest unlock after the present one.</summary>
    /// <exception cref="RequestException">The chest cannot wait now, or the server refused.</exception>
    public Task QueueMatchChest(int slot) => InFlight.Once(new Unlocking(slot), async () =>
    {
        ChestRules.Enqueue(Account, slot, Now);
        await Chests.EnqueueChest(new EnqueueChestArgs { Slot = slot });
    });

    /// <summary>Opens a chest; for gems, if it has not unlocked.</summary>
    /// <param name="placement">The screen that opens it.</param>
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

        // The player may have begun to unlock another one meanwhile, of which this answer knows nothing.
        var chests = Account.Chests.Data.MatchChests;
        int[] known = [.. Enumerable.Range(0, chests.Count).Where(place => place == chest.Slot || chests[place].Equals(asked[place]))];
        var content = Show(chest, opened.Rewards, opened.MatchChests[chest.Slot].Clone(), price);
        foreach (var place in known)
            Account.Chests.Data.MatchChests[place] = opened.MatchChests[place];

        Account.Chests.Touch();
        return content;
    });

    /// <summary>Throws the contents back and draws others, for gems if no free draw is left.</summary>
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

    /// <summary>Gives the player what was drawn last.</summary>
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

    /// <summary>A bought chest has no place, and an id only once it has been opened.</summary>
    private OpenChestArgs ArgsOf(MetagameChest chest, string placement) =>
        chest.Origin == ChestType.MatchChest ? new OpenChestArgs { Slot = chest.Slot } : new OpenChestArgs { Placement = placement, ChestId = Find(chest).ChestId is { Length: > 0 } id ? id : chest.Type };

    /// <summary>The chest as it is now: a login may have brought all anew. For a bought one without an id it is the one that the server takes.</summary>
    private MetagameChest Find(MetagameChest chest)
    {
        var found = ChestRules.Find(Account, chest.Origin, chest.Slot) ?? chest;
        return found is { Origin: ChestType.ShopChest, ChestId: "" } ? ChestRules.FindShopChest(Account, found.Type) ?? found : found;
    }

    /// <param name="opened">What the server says of its draws; nothing once the player has the contents.</param>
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

        // What is in it becomes the player's when he keeps it; what he has paid is gone.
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
