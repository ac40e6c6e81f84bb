using Engine.Ui;
using Game.Screens.Navigation;
using Protos;

namespace Thicket.Views;

/// <summary>One reward of every kind.</summary>
[Screen]
internal sealed partial class SampleRewardsController : MenuController<SampleRewardsView>
{
    [Bind]
    public IReadOnlyList<Reward> Rewards { get; } =
    [
        new Reward { Category = RewardCategory.Character, Type = "lion", Rarity = 4 },
        new Reward { Category = RewardCategory.Skin, Type = "penguin", Amount = 1, Rarity = 3 },
        new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 12500 },
        new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 80 },
        new Reward { Category = RewardCategory.Item, Type = "bow", Amount = 20, Rarity = 2 },
        .. Enum.GetValues<RewardCategory>().Where(static category => category is > RewardCategory.Item and not RewardCategory.Skin and not RewardCategory.Empty)
            .Select(static category => new Reward { Category = category, Amount = 3, Rarity = (uint)category % 6 }),
        new Reward { Category = RewardCategory.Character, Type = "locked", Rarity = 5 },
        new Reward { Category = RewardCategory.Sticker, Type = "lion_skin0_type1", Amount = 1, Rarity = 1 },
        .. Enumerable.Range(0, 11).Select(static number => new Reward { Category = RewardCategory.Chest, Type = $"chest_{number}", Rarity = (uint)number / 2 }),
    ];
}
