/*
 * Supplies groups of one, two, three and five rewards to the view, along with single rewards and a
 * pool with chances. Most groups draw on four shared rewards, and the lists are fixed when the
 * controller is made.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Screens.Navigation;
using Protos;

namespace Thicket.Views;

/// <summary>Several rewards together, in each layout that screens use.</summary>
[Screen]
internal sealed partial class SampleOffersController : MenuController<SampleOffersView>
{
    /// <summary>
    /// The four rewards are static and used in several lists, so changing one in place would change
    /// it in each of them.
    /// </summary>
    private static readonly Reward Chest = new() { Category = RewardCategory.Chest, Type = "chest_4", Amount = 1 };
    private static readonly Reward Gems = new() { Category = RewardCategory.Currency, Type = "hard", Amount = 480, Key = "gems_large" };
    private static readonly Reward Skin = new() { Category = RewardCategory.Skin, Type = "penguin", Amount = 1 };
    private static readonly Reward Tokens = new() { Category = RewardCategory.Character, Type = "lion", Amount = 60 };

    [Bind] public IReadOnlyList<Reward> One { get; } = [Chest];
    [Bind] public IReadOnlyList<Reward> Two { get; } = [Skin, Gems];
    [Bind] public IReadOnlyList<Reward> Three { get; } = [Tokens, Gems, Chest];
    /// <summary>
    /// Gems stands here twice as the same instance, so the entries cannot be told apart by
    /// reference.
    /// </summary>
    [Bind] public IReadOnlyList<Reward> Many { get; } = [Chest, Gems, Tokens, Skin, Gems];
    /// <summary>
    /// The only reward here with metadata, which gives its origin as "scheduled_offer".
    /// </summary>
    [Bind] public IReadOnlyList<Reward> Animal { get; } = [new() { Category = RewardCategory.Character, Type = "owl", Amount = 1, Metadata = new RewardMetadata { Data = { ["origin"] = "scheduled_offer" } } }];
    [Bind] public Reward Treats { get; } = new() { Category = RewardCategory.Treats, Type = "owl", Amount = 30 };
    [Bind] public IReadOnlyList<Reward> Listed { get; } = [new() { Category = RewardCategory.Character, Type = "lion", Amount = 75 }, Chest];
    [Bind] public Reward Single => Gems;

    /// <summary>
    /// The chances add up to 1: 0.625 + 0.3333 + 0.0417. Keep that sum when changing one. The last
    /// two rewards name no specific animal or item.
    /// </summary>
    [Bind]
    public IReadOnlyList<GambleReward> Pool { get; } =
    [
        new() { Reward = new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 400 }, Chance = { 0.625f } },
        new() { Reward = new Reward { Category = RewardCategory.Character, Type = "locked", Amount = 1, TypeOrigin = "locked" }, Chance = { 0.3333f } },
        new() { Reward = new Reward { Category = RewardCategory.Item, Type = "prefer_unlocked", Rarity = 3, Amount = 5 }, Chance = { 0.0417f } },
    ];

    /// <summary>
    /// Gives 40 treats to the owl, the animal that Treats and Animal show.
    /// </summary>
    [Sample] private static void Sample(PlayerAccount account) => CharacterRules.EarnTreats(account, "owl", 40);
}
