using Engine.Ui;
using Game.Platform.Sound;
using Game.Platform.Texts;

namespace Game.Match.Animals;

/// <summary>One skin of a character: its pictures, its model and what sounds different in it.</summary>
public sealed partial class CharacterObjectSkin
{
    [Field] public uint Id { get; set; }

    /// <summary>The key of the skin's name.</summary>
    [Field, TextKey("_with_line_break")] public string Name { get; set; } = "";

    [Field] public bool Legendary { get; set; }

    /// <summary>The template is <see cref="Renderer"/> itself, in place of an asset to load by name.</summary>
    [Field] public bool IsInAssetCatalog { get; set; }

    /// <summary>The name of the template that shows the character.</summary>
    [Field] public string RendererAsset { get; set; } = "";

    [Field] public SceneObject? Renderer { get; set; }

    [Field] public Sprite? CharPhoto { get; set; }
    [Field] public Sprite? CharPhotoCentered { get; set; }
    [Field] public Sprite? CharPhotoCenteredLeague { get; set; }
    [Field] public bool UseCenteredLeagueForCelebration { get; set; }
    [Field] public bool UseCenteredLeagueForTrophyRoad { get; set; }
    [Field] public Sprite? CharFace { get; set; }
    [Field] public Sprite? SkinView { get; set; }
    [Field] public Sprite? CustomCharPhotoMask { get; set; }

    [Field] public OrderedDictionary<SoundType, SoundEvent> Sounds { get; set; } = [];

    /// <summary>What sounds instead while a primal instinct is at work.</summary>
    [Field] public OrderedDictionary<SoundType, SoundEvent> PrimalSubstituteSounds { get; set; } = [];
}
