using System.Globalization;
using Engine.Ui;
using Game.Account.Characters;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Skills;
using Game.Match.Weapons;
using Game.Platform.Texts;
using Protos;

namespace Game.Screens.Characters;

/// <summary>One of an animal's three weapons, with the player's upgrades.</summary>
/// <param name="Upgrade">The animal's levels and points for the weapon.</param>
public sealed record CharacterWeapon(WeaponNumber Number, SkillObject Skill, BaseSkillBehaviour Behaviour, WeaponUpgrade Upgrade, GameSkillsConfig Skills, MetagameCharacterUpgradeConfig Upgrades)
{
    private const string Cooldown = "cooldown", Range = "range", Radius = "radius";

    [Bind] public Sprite? Icon => Skills.GetEmptyWeaponSprite(Skill.Category);
    [Bind] public string Title => Skills.GetLocalizedSkillName(Skill);

    /// <summary>The name of the animal's style with the weapon.</summary>
    [Bind] public string Style => Localize(Behaviour.StyleNameKey);

    /// <summary>The values of the weapon in a rarity.</summary>
    public IReadOnlyList<AttributeLine> Describe(SkillRarity rarity)
    {
        var shots = Behaviour.GetShots(rarity);
        var lines = new List<AttributeLine>
        {
            Line(NetworkDataType.Cooldown, "attribute_cooldown", Localize("second_abbreviation", Write(Apply(Cooldown, Behaviour.GetCooldownInSecondsFromRarity(rarity))))),
            Line(NetworkDataType.Damage, shots > 1 ? "damage_per_bullet" : "damage", ValueTexts.Write(CharacterObject.GetDamageForWeapon((int)Upgrade.Damage, Behaviour, rarity), null, Localization.Culture)),
        };
        if (Behaviour.GetRangeFromRarity(rarity) is var range && float.IsFinite(range))
            lines.Add(Line(NetworkDataType.Range, "attribute_range", Write(Apply(Range, range))));

        var own = Behaviour switch
        {
            BombSkillBehaviour bomb => Extra(Radius, Write(Apply(Radius, bomb.GetRadiusFromRarity(rarity)))),
            BombRollSkillBehaviour roll => Extra(Radius, Write(Apply(Radius, roll.GetRadiusFromRarity(rarity)))),
            _ when shots > 1 => Extra("bullets", $"{shots}"),
            ShotgunSkillBehaviour shotgun => Extra("spread_angle", $"{shotgun.GetAngleFromRarity(rarity)}", "°"),
            SniperSkillBehaviour sniper when sniper.IsAimed(rarity) => Extra("aim_duration", Localize("second_abbreviation", Write(sniper.AimDurationInSeconds))),
            _ => null,
        };
        if (own != null)
            lines.Add(own);

        return lines;
    }

    /// <summary>Applies the points that the player has spent on an attribute. A multiplier of 1.2 takes a fifth off a cooldown.</summary>
    public float Apply(string attribute, float value)
    {
        var points = Upgrade.Skills.TryGetValue(attribute, out var spent) ? (int)spent : 0;
        if (points == 0 || Upgrades.GetAttribute(Upgrade.WeaponId, attribute) is not { Progression.Count: > 0 } config)
            return value;

        var factor = config.Progression[Math.Min(points, config.Progression.Count) - 1];
        return attribute == Cooldown ? value - (factor - 1) * value : value * factor;
    }

    private static string Write(float value) => value.ToString("0.##", CultureInfo.InvariantCulture);

    private AttributeLine Line(NetworkDataType type, string key, string value) => new(Skills.GetSkillAttributeMetadata(type).Sprite, Localize(key), value);

    private AttributeLine Extra(string key, string value, string unit = "") => new(Icon, Localize(key), value, unit);
}

/// <summary>An ability of an animal besides its weapons.</summary>
/// <param name="IsActive">Whether the player starts it. Otherwise it always works.</param>
public sealed record CharacterSkill(bool IsActive, Sprite? Icon, string Title, string Description, IReadOnlyList<AttributeLine> Lines)
{
    [Bind] public string KindKey => IsActive ? "char_details_active_skill" : "char_details_passive_skill";
}
