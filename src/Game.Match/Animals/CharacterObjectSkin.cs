using Engine.Sculpting;
using Engine.Ui;
using Game.Platform.Sound;
using Game.Platform.Texts;

namespace Game.Match.Animals;

/// <summary>One skin of a character: its pictures, its model and what sounds different in it.</summary>
public sealed partial class CharacterObjectSkin
{
    [Field] private Sprite? _charPhoto;
    [Field] private Sprite? _charPhotoCentered;
    [Field] private Sprite? _charPhotoCenteredLeague;
    [Field] private Sprite? _charFace;
    [Field] private Sprite? _skinView;
    [Field] private Sprite? _customCharPhotoMask;

    [Field] public uint Id { get; set; }

    /// <summary>The key of the skin's name.</summary>
    [Field, TextKey("_with_line_break")] public string Name { get; set; } = "";

    [Field] public bool Legendary { get; set; }

    /// <summary>The template is <see cref="Renderer"/> itself, in place of an asset to load by name.</summary>
    [Field] public bool IsInAssetCatalog { get; set; }

    /// <summary>The name of the template that shows the character.</summary>
    [Field] public string RendererAsset { get; set; } = "";

    [Field, Presentation] public partial SceneObject? Renderer { get; set; }

    /// <summary>What the character looks like; it also gives the pictures that content does not name.</summary>
    [Field] public partial Model? Model { get; set; }

    public Sprite? CharPhoto => Picture(_charPhoto, ModelView.Portrait);
    public Sprite? CharPhotoCentered => Picture(_charPhotoCentered, ModelView.Figure);
    public Sprite? CharPhotoCenteredLeague => _charPhotoCenteredLeague;
    public Sprite? CharFace => Picture(_charFace, ModelView.Face);
    public Sprite? SkinView => Picture(_skinView, ModelView.Figure);

    /// <summary>The shape of <see cref="CharPhoto"/>.</summary>
    public Sprite? CustomCharPhotoMask => Picture(_customCharPhotoMask, ModelView.Portrait);

    [Field] public bool UseCenteredLeagueForCelebration { get; set; }
    [Field] public bool UseCenteredLeagueForTrophyRoad { get; set; }

    [Field, Presentation] public OrderedDictionary<SoundType, SoundEvent> Sounds { get; set; } = [];

    /// <summary>What sounds instead while a primal instinct is at work.</summary>
    [Field, Presentation] public OrderedDictionary<SoundType, SoundEvent> PrimalSubstituteSounds { get; set; } = [];

    private Sprite? Picture(Sprite? own, ModelView view) =>
        own.Exists() ? own : Model.Exists() ? (Sprite?)Model.FindPart(view.ToString()) : null;
}
