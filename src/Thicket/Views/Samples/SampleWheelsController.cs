/*
 * Builds two fixed prize lists, with eight and ten slices, once per controller and offers them for
 * binding.
 */
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Thicket.Views;

/// <summary>Wheels with different numbers of prizes.</summary>
[Screen]
internal sealed partial class SampleWheelsController : MenuController<SampleWheelsView>
{
    private static readonly Reward[] Rewards =
    [
        new() { Category = RewardCategory.Currency, Type = "soft", Amount = 500 },
        new() { Category = RewardCategory.Chest, Type = "chest_2", Amount = 1 },
        new() { Category = RewardCategory.Currency, Type = "hard", Amount = 25 },
        new() { Category = RewardCategory.Character, Type = "panda", Amount = 10 },
    ];

    [Bind] public IReadOnlyList<WheelPrize> Eight { get; } = Fill(8);
    [Bind] public IReadOnlyList<WheelPrize> Ten { get; } = Fill(10);

    /// <summary>
    /// The index wraps: with four rewards, the fifth slice (i = 4) repeats the first one. Amounts
    /// above 1 become labels such as "500x", while a single chest gets an empty label.
    /// </summary>
    private static WheelPrize[] Fill(int count) => [.. Enumerable.Range(0, count).Select(static i => Rewards[i % Rewards.Length]).Select(static reward => new WheelPrize(reward, reward.Amount > 1 ? $"{reward.Amount}x" : ""))];
}
