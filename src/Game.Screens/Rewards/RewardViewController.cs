using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Rewards;
using Game.Metagame.Rewards;
using Game.Screens.Chests;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Rewards;

/// <summary>Shows rewards that the player has received. Chests open one by one, and other rewards show one after the other.</summary>
[Screen("RewardRevealView")]
public sealed partial class RewardViewController : ChestCeremonyController, IAbout<RewardReveal>
{
    private RewardReveal _model = null!;

    /// <summary>The list beside the ceremony: the rewards so far, and those to come.</summary>
    [Bind] public partial IReadOnlyList<SidebarReward> Preview { get; private set; } = [];

    /// <summary>Index of the present reward in the list.</summary>
    [Bind] public partial int Place { get; private set; }

    public bool HasPreview => Preview.Count > 0;

    /// <summary>Whether the list is visible. It makes room for new animals, and for rows of items.</summary>
    [Bind] public bool ShowsPreview => HasPreview && Shown is not { Type: RewardType.NewChar or RewardType.Items };

    Type IAbout.ModelType => typeof(RewardReveal);
    void IAbout.Take(object model) => _model = (RewardReveal)model;

    private protected override async Task Play()
    {
        var rewards = RewardUtils.Sort(Caches.Account, _model.Collected.Rewards, Caches.Clock.Now());
        var (chests, others) = rewards.SplitByChestAndChestlessRewards();
        Report(Describe(others));
        if (!_model.HasSidebarPreview || rewards.HasPackReward)
        {
            await Show(others);
            foreach (var chest in chests)
                await Open(chest);

            return;
        }

        Preview = [.. rewards.Select(static reward => new SidebarReward(reward))];
        foreach (var group in rewards.GroupBy(static reward => (reward.Category, reward.Type)))
        {
            if (group.Key.Category != RewardCategory.Chest)
                await Show(group);
            else
                foreach (var chest in group)
                    await Open(chest);
        }
    }

    private protected override void OnReveal(CeremonyReward reward) => Highlight(reward.Reward);

    private Task Show(IEnumerable<Reward> rewards)
    {
        RemainingKey = "rewards_remaining";
        return Reveal(Describe(rewards));
    }

    private RewardContent Describe(IEnumerable<Reward> rewards) => new(rewards, _model.Collected.News, Caches);

    /// <summary>Opens a won chest. It is among the player's bought chests, and stays there if it cannot be opened now.</summary>
    private async Task Open(Reward reward)
    {
        Highlight(reward);
        RemainingKey = HasPreview ? "chest_rewards" : "rewards_remaining";
        for (var i = 0; i < Math.Max(1, reward.Amount); i++)
        {
            if (ChestRules.FindShopChest(Caches.Account, reward.Type) is not { } chest || !await OpenChest(chest, _model.Placement))
                return;
        }
    }

    /// <summary>Highlights a reward in the list. Rewards from inside a chest are not in the list, and change nothing.</summary>
    private void Highlight(Reward reward)
    {
        if (!Preview.Any(IsMeant))
            return;

        foreach (var entry in Preview)
            entry.State = IsMeant(entry) ? SidebarState.Highlight : entry.IsHighlighted ? SidebarState.Collected : entry.State;

        Place = Preview.TakeWhile(static entry => !entry.IsHighlighted).Count();

        bool IsMeant(SidebarReward entry) => !entry.IsCollected && (entry.Reward.Category, entry.Reward.Type) == (reward.Category, reward.Type);
    }

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        CharacterRules.Earn(account, "lion", 12);
        CharacterRules.Earn(account, "cat", 40);
        account.Wallet.EarnGold(1200);
    }

    [Sample]
    private static RewardReveal Sample() => new(
        new CollectedRewards(
            [
                new Reward { Category = RewardCategory.Character, Type = "lion", TypeOrigin = "locked", Amount = 1 },
                new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 250 },
                new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 20 },
                new Reward { Category = RewardCategory.Character, Type = "cat", Amount = 14 },
            ],
            RewardsDelta.None with { NewEarnedCharacters = ["lion"] }),
        "sample")
    { HasSidebarPreview = true };
}

/// <summary>A reward in the list beside a ceremony.</summary>
public sealed partial record SidebarReward(Reward Reward)
{
    private readonly Observable<SidebarState> _state = new();

    [Bind] public bool IsHighlighted => _state.Value == SidebarState.Highlight;
    [Bind] public bool IsCollected => _state.Value == SidebarState.Collected;

    public SidebarState State
    {
        get => _state.Value;
        set => _state.Value = value;
    }
}

/// <summary>The state of a reward in the list beside a ceremony.</summary>
public enum SidebarState
{
    Default,
    Highlight,
    Collected,
}
