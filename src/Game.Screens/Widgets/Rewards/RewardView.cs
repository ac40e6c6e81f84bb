using System.Globalization;
using System.Numerics;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Match.Animals;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Protos;

namespace Game.Screens.Widgets;

/// <summary>Shows anything that a player gets, in any size: <c>&lt;RewardView reward="{this}" size="100 109"/&gt;</c>. With <c>style="named"</c> its name stands below, with <c>bare</c> it has no frame, and with <c>line</c> the amount stands beside it.</summary>
public sealed partial class RewardView : UiBehaviour, IPointerClickHandler
{
    [Dependency] private partial RewardPictures Pictures { get; }

    private static readonly Color Pale = new(0.68f, 0.68f, 0.8f);

    private Derived<RewardArt>? _art;
    private Derived<Reward?>? _foreseen;

    [Bind] public partial Reward? Reward { get; set; }

    /// <summary>Whose badges and portraits are shown; without it, those of the animal that the player has chosen.</summary>
    [Bind] public partial string Animal { get; set; } = "";

    /// <summary>The player has it already.</summary>
    [Bind] public partial bool IsClaimed { get; set; }

    /// <summary>The player has yet to come so far.</summary>
    [Bind] public partial bool IsLocked { get; set; }

    /// <summary>It comes as a present.</summary>
    [Bind] public partial bool IsGift { get; set; }

    /// <summary>Tells of single things that they are one.</summary>
    [Bind] public partial bool CountsOne { get; set; } = true;

    /// <summary>A tap tells what it is.</summary>
    [Bind] public partial bool Explains { get; set; }

    /// <summary>Names what players get it for, above the explanation.</summary>
    [Field, TextKey] public string PurposeKey { get; set; } = "";

    /// <summary>Darkens what stands there without a frame, over which nothing else could lie.</summary>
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

    /// <summary>How much there is of it; nothing for what exists once.</summary>
    [Bind] public string Amount => Shown == null || (!CountsOne && Shown.GetAmount() == 1) ? "" : GetAmount(Shown);

    /// <summary>How many cards are in a pack.</summary>
    [Bind] public string Cards => Shown != null && Pictures.CountCards(Shown) is > 1 and var cards ? $"{cards}" : "";

    [Bind] public string Title => Shown == null ? "" : GetTitle(Shown, Pictures.Characters);

    /// <summary>Who has everything that a promised reward could be sees what he will get.</summary>
    private Reward? Shown => Reward == null || IsClaimed || !RandomRewards.NeedsDraw(Reward) ? Reward : (_foreseen ??= new(() => Reward == null ? null : RewardPictures.Foresee(Reward))).Value;

    private MetagameRarityType Rarity => Shown == null ? MetagameRarityType.None : RewardPictures.GetRarity(Shown);

    /// <summary>Many parts of the tile depend on it, and it takes a while to find.</summary>
    private RewardArt Art => (_art ??= new(() => Shown == null ? default : Pictures.Draw(Shown, Animal))).Value;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!Explains || Shown == null)
            return;

        SoundsManager.Play(SoundType.ButtonCommon, SceneObject);
        var tip = Shown.GetLocalizedTip();
        if (PurposeKey.Length > 0)
            TooltipView.Explain(RectTransform, Localize(PurposeKey), $"{Title}\n{tip}".TrimEnd());
        else
            TooltipView.Explain(RectTransform, Title, tip);
    }

    /// <summary>What stands on the tile of a reward.</summary>
    public static string GetAmount(Reward reward) => reward.Category switch
    {
        RewardCategory.Sticker or RewardCategory.UnlockFeature or RewardCategory.Subscription or RewardCategory.Empty => "",
        RewardCategory.PrestigeBadge or RewardCategory.PrestigePedestal or RewardCategory.PrestigePreMatchPin or RewardCategory.PrestigePortrait => "",
        RewardCategory.Pack or RewardCategory.Card when reward.Amount < 2 => "",
        RewardCategory.CurrencyBoost => $"+{reward.Amount}%",
        _ when reward.GetAmount() == 0 => "",
        _ => "x" + reward.GetAmount().ToString("N0", CultureInfo.InvariantCulture),
    };

    /// <summary>The name of a reward where it stands alone; single animals have their own.</summary>
    public static string GetTitle(Reward reward, CharactersConfigObject characters) => reward.Category switch
    {
        RewardCategory.PrestigePreMatchPin => Localize("name_prestige_pre_match_pin"),
        RewardCategory.PrestigePedestal => Localize("name_prestige_pedestal"),
        RewardCategory.CurrencyBoost => Localize($"name_currency_boost_{reward.Type}"),
        RewardCategory.Character when reward.Type == ProtoRewardExtension.Locked => reward.GetLocalizedNameForSpecialOffer(),
        _ => reward.GetLocalizedName(charConfig: characters),
    };
}
