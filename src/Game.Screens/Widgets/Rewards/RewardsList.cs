using System.Globalization;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Chests;
using Game.Account.Rewards;
using Game.Match.Animals;
using Game.Metagame;
using Protos;

namespace Game.Screens.Widgets;

/// <summary>A row of rewards with tooltips: <c>&lt;RewardsList rewards="{Milestone.Rewards}"/&gt;</c>. The style <c>scrolling</c> takes any number.</summary>
public sealed partial class RewardsList : UiBehaviour
{
    [Bind] public partial IReadOnlyList<Reward> Rewards { get; set; } = [];

    /// <inheritdoc cref="RewardView.Animal"/>
    [Bind] public partial string Animal { get; set; } = "";

    [Bind] public partial bool AreClaimed { get; set; }
    [Bind] public partial bool AreLocked { get; set; }
}

/// <summary>The rewards of an offer as one picture without frames: <c>&lt;RewardsLayout rewards="{Product.Rewards}"/&gt;</c>.</summary>
public sealed partial class RewardsLayout : UiBehaviour
{
    private const int Places = 3;

    [Dependency] private partial RewardPictures Pictures { get; }

    [Bind] public partial IReadOnlyList<Reward> Rewards { get; set; } = [];
    [Bind] public partial bool AreGifts { get; set; }

    [Bind] public Reward? First => Rewards.ElementAtOrDefault(0);
    [Bind] public Reward? Second => Rewards.ElementAtOrDefault(1);
    [Bind] public Reward? Third => Rewards.ElementAtOrDefault(2);

    /// <summary>The animal that shows as a living model, if the offer brings it at once.</summary>
    [Bind] public CharacterObject? Animal => Rewards is [{ Category: RewardCategory.Character, Amount: 1 } single] && IsScheduled(single) ? Pictures.FindCharacter(single.Type) : null;

    [Bind] public bool HasAnimal => Animal.Exists();
    [Bind] public bool IsOne => Rewards.Count == 1 && !HasAnimal;
    [Bind] public bool AreTwo => Rewards.Count == 2;
    [Bind] public bool AreMore => Rewards.Count >= Places;

    /// <summary>The number of rewards without a place, such as "+2".</summary>
    [Bind] public string Rest => Rewards.Count > Places ? $"+{Rewards.Count - Places}" : "";

    private static bool IsScheduled(Reward reward) => reward.Metadata?.Data.TryGetValue("origin", out var origin) == true && origin == "scheduled_offer";
}

/// <summary>Lists the names of rewards, one in each line: <c>&lt;RewardNameListView rewards="{Rewards}"/&gt;</c>.</summary>
public sealed partial class RewardNameListView : UiBehaviour
{
    [Bind] public partial IReadOnlyList<Reward> Rewards { get; set; } = [];
    [Bind] public partial bool ShowsAmounts { get; set; } = true;

    [Bind] public IReadOnlyList<string> Names => [.. Rewards.Select(reward => ShowsAmounts ? reward.GetLocalizedNameWithAmount(showAmountIfOne: false) : reward.GetLocalizedName())];
}

/// <summary>The possible contents of a chest with their probabilities: <c>&lt;GambleChestContent rewards="{Pool}"/&gt;</c>.</summary>
public sealed partial class GambleChestContent : UiBehaviour
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    [Bind] public partial IReadOnlyList<GambleReward> Rewards { get; set; } = [];

    [Bind]
    public IReadOnlyList<GambleChance> Chances =>
    [
        .. Rewards.Select((reward, index) =>
            new GambleChance(reward.GetReward(Caches.InventoryCache.HasAllCharacters()), reward.GetChance(Caches.PlayerCache.League), IsDark: index % 2 == 0)),
    ];
}

/// <summary>A possible reward of a chest.</summary>
/// <param name="Chance">The probability, from 0 to 1.</param>
public sealed partial record GambleChance(Reward Reward, float Chance, bool IsDark)
{
    [Bind] public string Name => Reward.IsRandomCharacter ? Reward.GetLocalizedNameForSpecialOffer() : Reward.GetLocalizedNameWithAmount(showAmountIfOne: true);
    [Bind] public string Percent => (Chance * 100).ToString("0.##", CultureInfo.InvariantCulture) + "%";
}

/// <summary>The progress that treats have brought to an animal: <c>&lt;TreatsProgressView reward="{Reward}"/&gt;</c>.</summary>
public sealed partial class TreatsProgressView : UiBehaviour
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    [Bind] public partial Reward? Reward { get; set; }

    [Bind] public int Treats => CharacterRules.Find(Caches.Account, Animal) is { } character ? (int)character.Treats : 0;
    [Bind] public int Needed => Caches.Account.Config.CharacterConfig.GetAmountOfTreatsToUnlock(Animal);

    private string Animal => Reward is not { } reward ? "" : reward.Key.Length > 0 ? reward.Key : reward.Type;
}
