/*
 * Shows the title, colours, face and rewards of one newly earned prestige title. The model arrives
 * through IAbout.Take, and the bound properties work out their values from it on each read. The
 * tier's title leads to the colours and frame, while the animal's id leads to its face and
 * character. Nothing is cached, so the model is the only state.
 */
using Engine.Ui;
using Game.Account.Prestige;
using Game.Match.Animals;
using Game.Match.WorldHud;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Prestige;

/// <summary>The title that an animal has earned.</summary>
public sealed record NewPrestigeTitle(PrestigeTier Tier, string Animal);

/// <summary>Celebrates an animal's new title, until the player taps.</summary>
[Screen]
public sealed partial class NewPrestigeTitleAnimationViewController : CelebrationController<NewPrestigeTitleAnimationView>, IAbout<NewPrestigeTitle>
{
    /// <summary>
    /// Null until Take has run; reading the bound properties before that throws.
    /// </summary>
    private NewPrestigeTitle _model = null!;

    [Dependency] private partial PrestigeConfigObject Looks { get; }
    [Dependency] private partial RewardPictures Pictures { get; }

    [Bind] public string Title => Localize(_model.Tier.Title.LocalizationKey());
    [Bind] public Sprite? Frame => Assets.Frame;
    [Bind] public Sprite? Face => Pictures.FindFace(_model.Animal);
    [Bind] public CharacterObject? Character => Pictures.FindCharacter(_model.Animal);
    [Bind] public string Animal => _model.Animal;
    [Bind] public Color Color => Assets.Color;
    [Bind] public Color TextColor => Assets.TextColor;
    [Bind] public IReadOnlyList<Reward> Rewards => _model.Tier.Rewards;
    [Bind] public bool HasRewards => Rewards.Count > 0;

    /// <summary>Whether the animal deals less damage with this title.</summary>
    [Bind] public bool HasHandicap => _model.Tier.HasHandicap();

    /// <summary>
    /// An infinite duration means that time alone does not end the celebration, whereas
    /// SecondsToWatch comes to 2.42 seconds.
    /// </summary>
    protected override float Seconds => float.PositiveInfinity;

    /// <summary>The animation takes 2.2 seconds, and some time to look is added.</summary>
    protected override float SecondsToWatch => 2.2f * 1.1f;

    /// <summary>
    /// Looked up by title, so Frame, Color and TextColor come from the same entry.
    /// </summary>
    private PrestigeAssets Assets => Looks[_model.Tier.Title];

    /// <summary>
    /// ModelType names the type that Take expects, since Take receives a plain object and its cast
    /// throws for a model of another type.
    /// </summary>
    Type IAbout.ModelType => typeof(NewPrestigeTitle);
    void IAbout.Take(object model) => _model = (NewPrestigeTitle)model;

    /// <summary>
    /// Three rewards of different categories make HasRewards true and show how several kinds look
    /// side by side.
    /// </summary>
    [Sample]
    private static NewPrestigeTitle Sample() => new(
        new PrestigeTier
        {
            Title = PrestigeTitle.GrandMaster4,
            HandicapFactor = 0.1f,
            Rewards =
            {
                new Reward { Category = RewardCategory.PrestigeBadge, Key = "prestige_badge_4", Amount = 1 },
                new Reward { Category = RewardCategory.CurrencyBoost, Type = "soft", Amount = 20 },
                new Reward { Category = RewardCategory.Chest, Type = "chest_3", Amount = 1 },
            },
        },
        "lion");
}

/// <summary>Fills the whole screen with the colours of the title.</summary>
public sealed partial class NewPrestigeTitleAnimationView : CanvasView;
