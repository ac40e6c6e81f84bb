using System.Numerics;
using Engine.Ui;
using Game.Match.Skills;
using Game.Platform.Texts;
using Game.Screens.Widgets;

namespace Game.Screens.Characters;

/// <summary>Shows the effect of a weapon in the hands of an animal, for each rarity in which it is found.</summary>
public sealed partial class CharWeaponTooltipView : UiBehaviour
{
    [Bind] public partial CharacterWeapon? Weapon { get; private set; }
    [Bind] public partial SkillRarity Rarity { get; set; } = SkillRarity.Legendary;

    [Bind] public string Title => Weapon == null ? "" : $"{Weapon.Title} - {Weapon.Style}";
    [Bind] public partial IReadOnlyList<WeaponRarity> Rarities { get; private set; } = [];
    [Bind] public string RarityKey => Rarity.LocalizationKeyForWeapon();
    [Bind] public IReadOnlyList<AttributeLine> Lines => Weapon?.Describe(Rarity) ?? [];

    public void Setup(CharacterWeapon weapon)
    {
        Weapon = weapon;
        Rarities = [.. Enumerable.Range((int)SkillRarity.Uncommon, SkillRarity.Unique - SkillRarity.Uncommon + 1).Select(rarity => new WeaponRarity(this, weapon, (SkillRarity)rarity))];
    }

    [Handler] private void Choose(WeaponRarity rarity) => Rarity = rarity.Rarity;
}

/// <summary>A weapon in one of the rarities in which it is found.</summary>
public sealed partial class WeaponRarity(CharWeaponTooltipView tooltip, CharacterWeapon weapon, SkillRarity rarity)
{
    public SkillRarity Rarity => rarity;
    [Bind] public Sprite? Icon => weapon.Skill.GetSpriteRarity(rarity);
    [Bind] public Color Color => weapon.Skills.GetRarityUiColor(rarity);
    [Bind] public bool IsSelected => tooltip.Rarity == rarity;
}

/// <summary>The button for one rarity of a weapon, which grows when it is selected.</summary>
public sealed partial class CharWeaponTooltipRarityView : Button
{
    private const float Pressed = 0.8f, Chosen = 1.2f, Seconds = 0.2f;

    private Tween _growing;

    [Bind] public partial Sprite? Icon { get; set; }
    [Bind] public partial Color Color { get; set; }
    [Bind] public partial bool IsSelected { get; set; }

    partial void OnIsSelectedChanged()
    {
        _growing.Kill();
        RectTransform.LocalScale = new Vector3(IsSelected ? Pressed : 1);
        if (IsSelected)
            _growing = RectTransform.TweenScale(Chosen, Seconds).Ease(Ease.InOutBack).For(this);
    }
}

/// <summary>A weapon of an animal. A tap explains it: <c>&lt;CharStatsSlotWeaponView weapon="{this}"/&gt;</c>.</summary>
public sealed partial class CharStatsSlotWeaponView : Button
{
    [Bind] public partial CharacterWeapon? Weapon { get; set; }

    /// <summary>Whether a tap runs the screen's own handler, in place of the tooltip.</summary>
    [Field] public bool IsWay { get; set; }

    /// <inheritdoc cref="CharStatsSlotView.Anchor"/>
    [Field] public AnchorType Anchor { get; set; } = AnchorType.Top;

    protected override void Act()
    {
        base.Act();
        if (Weapon is { } weapon && !IsWay)
            TooltipView.Explain<CharWeaponTooltipView>(RectTransform, tooltip => tooltip.Setup(weapon), Anchor, autoClose: false);
    }
}
