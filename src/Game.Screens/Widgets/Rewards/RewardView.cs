using System.Globalization;
using System.Numerics;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Match.Animals;
using Game.Platform.Texts;
using Protos;

namespace Game.Screens.Widgets;

/// <summary>
/// The tile of any reward, in any size: <c>&lt;RewardView reward="{this}" size="100 109"/&gt;</c>. The style <c>named</c> shows the name below,
/// <c>bare</c> has no frame, and <c>line</c> shows the amount beside the picture.
/// </summary>
public sealed partial class RewardView : ExplainedTile
{
    [Dependency] private partial RewardPictures Pictures { get; }

    private static readonly Color Pale = new(0.68f, 0.68f, 0.8f);

    private Derived<RewardArt>? _art;
    private Derived<Reward?>? _foreseen;

    [Bind] public partial Reward? Reward { get; set; }

    /// <summary>The animal on badges and portraits; empty for the player's selected one.</summary>
    [Bind] public partial string Animal { get; set; } = "";

    /// <summary>Whether the player has already claimed the reward.</summary>
    [Bind] public partial bool IsClaimed { get; set; }

    /// <summary>Whether the player cannot claim the reward yet.</summary>
    [Bind] public partial bool IsLocked { get; set; }

    /// <summary>Shows the reward as a gift.</summary>
    [Bind] public partial bool IsGift { get; set; }

    /// <summary>Also shows the amount 1.</summary>
    [Bind] public partial bool CountsOne { get; set; } = true;

    /// <summary>Key of a text above the explanation that says what the reward is for.</summary>
    [Field, TextKey] public string PurposeKey { get; set; } = "";

    /// <summary>The colour that darkens a locked reward without a frame, which has no room for another sign.</summary>
    [Bind] public Color Shade => IsLocked ? Pale : Color.White;

    [Bind] public PanelLook Look => Pictures.FindLook(Rarity);
    [Bind] public Sprite? Crest => Pictures.FindCrest(Rarity);
    [Bind] public Sprite? Picture => Art.Picture;
    [Bind] public Sprite? Behind => Art.Behind;
    [Bind] public Sprite? Before => Art.Before;
    [Bind] public Sprite? Corner => Art.Corner;

    [Bind]
    public Vector2 PictureSize => Art.Place switch
    {
        ArtPlace.Badge => new(71),
        ArtPlace.Pin => new(66),
        ArtPlace.Frame or ArtPlace.Bubble => new(108),
        _ => new(Amount.Length > 0 ? 130 : 146),
    };

    [Bind]
    public Vector2 PicturePlace => Art.Place switch
    {
        ArtPlace.Badge => new(0, 14),
        ArtPlace.Pin => new(0, 29),
        ArtPlace.Bubble => new(0, 18),
        _ => new(0, Amount.Length > 0 ? 21 : 5),
    };

    /// <summary>The amount; empty for rewards that exist only once.</summary>
    [Bind] public string Amount => Shown == null || (!CountsOne && Shown.GetAmount() == 1) ? "" : GetAmount(Shown);

    /// <summary>The number of cards in a pack.</summary>
    [Bind] public string Cards => Shown != null && Pictures.CountCards(Shown) is > 1 and var cards ? $"{cards}" : "";

    [Bind] public string Title => Shown == null ? "" : GetTitle(Shown, Pictures.Characters);

    /// <summary>The reward as it shows. If the player already has everything that a random reward could be, its replacement shows.</summary>
    private Reward? Shown => Reward == null || IsClaimed || !RandomRewards.NeedsDraw(Reward) ? Reward : (_foreseen ??= new(() => Reward == null ? null : RewardPictures.Foresee(Reward))).Value;

    private MetagameRarityType Rarity => Shown == null ? MetagameRarityType.None : RewardPictures.GetRarity(Shown);

    /// <summary>The pictures. They are cached, since many parts of the tile use them and finding them takes long.</summary>
    private RewardArt Art => (_art ??= new(() => Shown == null ? default : Pictures.Draw(Shown, Animal))).Value;

    protected override void Explain()
    {
        if (Shown == null)
            return;

        var tip = Shown.GetLocalizedTip();
        if (PurposeKey.Length > 0)
            TooltipView.Explain(RectTransform, Localize(PurposeKey), $"{Title}\n{tip}".TrimEnd());
        else
            TooltipView.Explain(RectTransform, Title, tip);
    }

    /// <summary>Returns the amount as it shows on the tile.</summary>
    public static string GetAmount(Reward reward) => reward.Category switch
    {
        RewardCategory.Sticker or RewardCategory.UnlockFeature or RewardCategory.Subscription or RewardCategory.Empty => "",
        RewardCategory.PrestigeBadge or RewardCategory.PrestigePedestal or RewardCategory.PrestigePreMatchPin or RewardCategory.PrestigePortrait => "",
        RewardCategory.Pack or RewardCategory.Card when reward.Amount < 2 => "",
        RewardCategory.CurrencyBoost => $"+{reward.Amount}%",
        _ when reward.GetAmount() == 0 => "",
        _ => "x" + reward.GetAmount().ToString("N0", CultureInfo.InvariantCulture),
    };

    /// <summary>Returns the name of a reward that shows alone. A single animal is called by its own name.</summary>
    public static string GetTitle(Reward reward, CharactersConfigObject characters) => reward.Category switch
    {
        RewardCategory.PrestigePreMatchPin => Localize("name_prestige_pre_match_pin"),
        RewardCategory.PrestigePedestal => Localize("name_prestige_pedestal"),
        RewardCategory.CurrencyBoost => Localize($"name_currency_boost_{reward.Type}"),
        RewardCategory.Character when reward.Type == ProtoRewardExtension.Locked => reward.GetLocalizedNameForSpecialOffer(),
        _ => reward.GetLocalizedName(charConfig: characters),
    };
}
