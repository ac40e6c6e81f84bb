using Engine.Sculpting;
using Engine.Ui;
using Game.Platform.Assets;
using Game.Platform.Sound;
using Game.Platform.Texts;

namespace Game.Match.Animals;

/// <summary>A skin of an animal: its pictures, its model and its own sounds.</summary>
public sealed partial class CharacterObjectSkin
{
    [Field] private Sprite? _charPhoto;
    [Field] private Sprite? _charPhotoCentered;
    [Field] private Sprite? _charPhotoCenteredLeague;
    [Field] private Sprite? _charFace;
    [Field] private Sprite? _skinView;
    [Field] private Sprite? _customCharPhotoMask;

    [Field] public uint Id { get; set; }

    /// <summary>Text key of the skin's name.</summary>
    [Field, TextKey("_with_line_break")] public string Name { get; set; } = "";

    [Field] public bool Legendary { get; set; }

    /// <summary>What the skin changes besides the animal's look. Buyers are told.</summary>
    [Field] public SkinBenefit[] Benefits { get; set; } = [];

    /// <summary>True if <see cref="Renderer"/> is the template itself, so that no asset has to be loaded by name.</summary>
    [Field] public bool IsInAssetCatalog { get; set; }

    /// <summary>Asset name of the renderer's template.</summary>
    [Field, AssetName] public string RendererAsset { get; set; } = "";

    [Field, Presentation] public partial SceneObject? Renderer { get; set; }

    /// <summary>Model of the animal. Pictures that content does not define are rendered from it.</summary>
    [Field] public partial Model? Model { get; set; }

    public Sprite? CharPhoto => Picture(_charPhoto, ModelView.Portrait);
    public Sprite? CharPhotoCentered => Picture(_charPhotoCentered, ModelView.Figure);
    public Sprite? CharPhotoCenteredLeague => _charPhotoCenteredLeague;
    public Sprite? CharFace => Picture(_charFace, ModelView.Face);
    public Sprite? SkinView => Picture(_skinView, ModelView.Figure);

    /// <summary>Mask for <see cref="CharPhoto"/>.</summary>
    public Sprite? CustomCharPhotoMask => Picture(_customCharPhotoMask, ModelView.Portrait);

    [Field] public bool UseCenteredLeagueForCelebration { get; set; }
    [Field] public bool UseCenteredLeagueForTrophyRoad { get; set; }

    [Field, Presentation] public OrderedDictionary<SoundType, SoundEvent> Sounds { get; set; } = [];

    /// <summary>Sounds that replace others while a primal instinct is active.</summary>
    [Field, Presentation] public OrderedDictionary<SoundType, SoundEvent> PrimalSubstituteSounds { get; set; } = [];

    private Sprite? Picture(Sprite? own, ModelView view) =>
        own.Exists() ? own : Model.Exists() ? (Sprite?)Model.FindPart(view.ToString()) : null;
}
