using System.Globalization;
using Engine.Ui;
using Game.Account.Rewards;
using Game.Match.Animals;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.TrophyRoad;

/// <summary>A step of a road: a number of trophies with its reward.</summary>
/// <param name="rewards">The rewards, of which the first one shows; empty where only a new part begins.</param>
public partial class RoadStep(Road road, int index, int trophies, IReadOnlyList<Reward> rewards)
{
    [Dependency] private static partial RewardPictures Pictures { get; }
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    private static readonly Color Gold = Color.Parse("#ffe14a"), Gem = Color.Parse("#9be8ff");

    private readonly string _number = trophies.ToString("N0", CultureInfo.InvariantCulture);
    private readonly Derived<Reward?> _foreseen = new(() => rewards.Count > 0 ? RewardPictures.Foresee(rewards[0]) : null);
    private Derived<string>? _title;

    public int Index => index;
    public int Trophies => trophies;
    [Bind] public bool HasReward => rewards.Count > 0;

    [Bind] public Reward? Reward => trophies <= road.Claimed ? rewards.ElementAtOrDefault(0) : _foreseen.Value;

    /// <summary>The text below the step.</summary>
    [Bind] public string Label => trophies == 0 ? Localize("start", TextProcessingMode.AllUpperCase) : _number;

    /// <summary>Whether the player's figure has reached the step.</summary>
    [Bind] public bool IsReached => road.Place >= index;

    /// <summary>Whether the player has reached the step in this season, but has lost trophies since.</summary>
    [Bind] public bool WasReached => !IsReached && road.BestPlace >= index;

    [Bind] public bool IsReady => State == RewardState.ReadyToCollect;
    [Bind] public bool IsCollected => State == RewardState.Collected;
    [Bind] public bool IsLocked => State == RewardState.Locked;

    /// <summary>The reward's amount or name.</summary>
    [Bind]
    public string Title => Reward switch
    {
        null => "",

        // The first tokens of an animal unlock it. They are named after the animal, also later when the reward is claimed.
        { IsSpecificCharacter: true, Type: var animal } when !Caches.InventoryCache.HasCharacter(animal) || (IsCollected && road.Brings(animal, this)) => Name,
        { Category: RewardCategory.Currency or RewardCategory.Item } or { Category: RewardCategory.Character, Amount: > 1 } => $"+{CurrencyTexts.FormatCurrencyValues(Reward.Amount)}",
        _ => Name,
    };

    [Bind] public Color TitleColor => Reward is { IsSoftCurrency: true } ? Gold : Reward is { IsHardCurrency: true } ? Gem : Color.White;

    /// <summary>Whether the step brings a title, for which the reward shows smaller.</summary>
    [Bind] public virtual bool IsGreat => false;

    /// <summary>The league that begins at the step; 0 for none.</summary>
    [Bind] public virtual int League => 0;

    private string Name => (_title ??= new(() => RewardView.GetTitle(Reward!, Pictures.Characters))).Value;

    public RewardState State => trophies <= road.Claimed ? RewardState.Collected
        : !IsReached && !WasReached ? RewardState.Locked
        : ReferenceEquals(road.Next, this) ? RewardState.ReadyToCollect
        : RewardState.Enabled;
}
