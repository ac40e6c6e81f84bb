using Engine.Rendering;
using Engine.Ui;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Platform.Sound;

namespace Game.Match.Skills;

/// <summary>One skill as defined in content, with its look and its values in each rarity.</summary>
/// <remarks>
/// The index of a rarity in <see cref="Rarity"/> is its index in all other lists. In a shorter list, the last entry holds for all
/// further rarities.
/// </remarks>
public partial class SkillObject : DataAsset
{
    [Field] public string SkillName { get; set; } = "";
    [Field] public partial Sprite[] Sprite { get; set; } = [];
    [Field] public partial Sprite[] FeedSprite { get; set; } = [];
    [Field] public partial Sprite[] InfraredSprite { get; set; } = [];
    [Field] public partial Texture[] MaterialTexture { get; set; } = [];
    [Field, Presentation] public partial SceneObject? Template { get; set; }
    [Field, Presentation] public partial SceneObject? UniqueTemplate { get; set; }

    /// <summary>The damage above which each muzzle effect is shown, the largest first.</summary>
    [Field] public int[] Tiers { get; set; } = [];

    [Field, Presentation] public partial SceneObject[] MuzzleParticleSystem { get; set; } = [];

    [Field] public SkillCategory Category { get; set; }
    [Field] public SkillSubCategory SubCategory { get; set; }

    /// <summary>The category whose aim hint is shown for the skill.</summary>
    [Field] public SkillCategory HintCategory { get; set; }

    [Field] public bool DropOnDie { get; set; }

    /// <summary>Whether the skill may replace another one when no slot is free.</summary>
    [Field] public bool OverrideInventory { get; set; }

    [Field] public bool IsChanneling { get; set; }
    [Field] public bool IsCancellable { get; set; }
    [Field] public bool IsCancellableByMovement { get; set; }

    /// <summary>Whether releasing the joystick at its centre cancels the aim.</summary>
    [Field] public bool CanCancelHintOnJoystickCenter { get; set; } = true;

    [Field] public bool IsJoystickEnabled { get; set; }
    [Field] public bool IsJoystickRotationEnabled { get; set; } = true;
    [Field] public List<SkillRarity> Rarity { get; set; } = [];

    [Field] public float CenterYDroppableAnimation { get; set; } = 0.6f;
    [Field] public float AmplitudeYDroppableAnimation { get; set; } = 0.2f;
    [Field] public float YDroppableNotAvailable { get; set; }
    [Field] public float UIImageAnimationSize { get; set; } = 100;

    /// <summary>Whether using the skill removes a barrel that hides the player.</summary>
    [Field] public bool CancelBarrel { get; set; } = true;

    /// <summary>Whether using the skill ends the player's active skills that can be cancelled.</summary>
    [Field] public bool CancelSpecialAbility { get; set; }

    /// <summary>The locks that do not prevent the use of this skill.</summary>
    [Field] public List<LockOrigin> LockOriginImmunities { get; set; } = [];

    [Field] public bool LockWeaponsOnAim { get; set; }
    [Field] public bool ValidateInputOnServerFirst { get; set; }
    [Field] public bool CanMoveWhileAiming { get; set; }
    [Field] public SkillAimType AimType { get; set; }
    [Field] public int MaxCharges { get; set; } = 1;
    [Field] public short DelayBetweenCharges { get; set; }
    [Field] public short SkillTotalDuration { get; set; }

    [Field] public OrderedDictionary<NetworkDataType, List<float>> FloatValues { get; set; } = [];
    [Field] public OrderedDictionary<NetworkDataType, List<int>> IntegerValues { get; set; } = [];
    [Field] public OrderedDictionary<NetworkDataType, List<short>> ShortValues { get; set; } = [];
    [Field] public OrderedDictionary<NetworkDataType, List<byte>> ByteValues { get; set; } = [];
    [Field] public OrderedDictionary<NetworkDataType, List<bool>> BoolValues { get; set; } = [];

    [Field] public AbilityGraphItem? AbilityGraph { get; set; }
    [Field, Presentation] public OrderedDictionary<SoundType, SoundEvent> Sounds { get; set; } = [];

    /// <summary>The parameters that screens show.</summary>
    [Field] public List<NetworkDataType> DisplayableActiveAttributes { get; set; } = [];

    /// <summary>The id of the skill's ability graph; -1 for none.</summary>
    public int AbilityGraphId => AbilityGraph.Exists() ? AbilityGraph.Id : -1;

    /// <summary>Whether the ability graph decides the cooldown.</summary>
    public bool IsDynamic => AbilityGraph.Exists() && AbilityGraph is { IsDynamic: true, HasDynamicCooldown: true };

    /// <summary>Whether the ability graph has an aim hint, so that its player has to aim.</summary>
    private bool HasHint => AbilityGraph.Exists() && AbilityGraph.Hint != null;

    public bool HasRarity(SkillRarity rarity) => Rarity.Contains(rarity);

    public Sprite? GetSpriteRarity(SkillRarity rarity) => PictureOf(Sprite, rarity);

    public Sprite? GetFeedSpriteRarity(SkillRarity rarity) => PictureOf(FeedSprite, rarity);

    public Sprite? GetInfraredIcon(SkillRarity rarity) => PictureOf(InfraredSprite, rarity);

    public Texture? GetTextureFromRarity(SkillRarity rarity) => PictureOf(MaterialTexture, rarity);

    /// <summary>The index of the first tier that a damage exceeds; -1 for none.</summary>
    public int GetTierFromDamage(int damage) => Array.FindIndex(Tiers, tier => tier < damage);

    public SceneObject? GetMuzzleFromDamage(int damage)
    {
        var tier = GetTierFromDamage(damage);
        return tier >= 0 && tier < MuzzleParticleSystem.Length ? MuzzleParticleSystem[tier] : null;
    }

    public SoundEvent GetSoundEvent(SoundType type) => Sounds.GetValueOrDefault(type);

    public SceneObject? GetTemplate(bool isUnique) => isUnique && UniqueTemplate.Exists() ? UniqueTemplate : Template;

    private T? PictureOf<T>(T[] pictures, SkillRarity rarity) where T : class
    {
        var index = Rarity.IndexOf(rarity);
        return index >= 0 && index < pictures.Length ? pictures[index] : null;
    }
}
