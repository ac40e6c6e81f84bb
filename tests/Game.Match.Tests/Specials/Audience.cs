/*
 * Turns calls on a player's components into short texts, so that a test can compare what was
 * shown, and in which order, with one string. Starts add an entry with a plus and ends one with a
 * minus to the shared list _seen, which Read joins and empties. Methods with an empty body leave
 * no entry, so a test cannot see those calls.
 */
using System.Globalization;
using Game.Match.Effects;
using Game.Match.Players;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Weapons;

namespace Game.Match.Tests.Specials;

/// <summary>Records the specials and passives that a player's components are told to show.</summary>
public sealed partial class Audience : Behaviour, ISpecial, IEffect, IPassiveServer, IPlayerSkillCooldown, IHintWeapon
{
    private readonly List<string> _seen = [];

    /// <summary>Returns the entries since the last call.</summary>
    public string Read()
    {
        var seen = string.Join(", ", _seen);
        _seen.Clear();
        return seen;
    }

    public void StartSpecial(SpecialProperties properties) => _seen.Add($"+{properties.Name}");

    public void StopSpecial(SpecialProperties properties) => _seen.Add($"-{properties.Name}");

    public void StartPassive(SpecialProperties properties) => _seen.Add($"+{properties.Name ?? "passive"}");

    /// <summary>
    /// Unlike the start, the end adds the damage and puts nothing in place of a missing name: null
    /// and 5 give "- 5".
    /// </summary>
    public void StopPassive(SpecialProperties properties) => _seen.Add($"-{properties.Name} {properties.Damage}");

    public void StartEffect(EffectType effect, float durationInSeconds, params object[] objects) => _seen.Add($"+{effect}");

    public void StopEffect(EffectType effect, params object[] objects)
    {
        // Ends of Tongue are dropped, so a test must not wait for "-Tongue".
        if (effect != EffectType.Tongue)
            _seen.Add($"-{effect}");
    }

    public void UpdateEffect(EffectType effect, params object[] objects)
    {
    }

    public void OnPassiveUsed(SkillSubCategory passive) => _seen.Add($"used {passive}");

    /// <summary>
    /// The invariant culture keeps the decimal point whatever the machine's language is, so 1.5
    /// gives "bar 1.5s".
    /// </summary>
    public void StartPlayerSkillCooldown(float duration, float endValue, float elapsed = 0) => _seen.Add(string.Create(CultureInfo.InvariantCulture, $"bar {duration}s"));

    public void UpdatePlayerSkillCooldown(float duration, float endValue)
    {
    }

    public void SetCooldownBarPercentage(float percentage)
    {
    }

    public void EndPlayerSkillCooldown() => _seen.Add("no bar");

    public void SetCooldownColor(Color? color)
    {
    }

    public Color GetCooldownColor() => default;

    public void ShowHint(SkillProfile profile, SkillHintProperties properties) => _seen.Add("tongue");

    public void HideAllHints()
    {
    }
}
