/*
 * Turns the calls a client makes on specials and effects into short lines of text, in the order
 * they arrive, so that tests can compare them as strings. Specials and passives pass through
 * Write, while effects add their line directly.
 */
using Game.Match.Effects;
using Game.Match.Specials;

namespace Game.Match.Tests.Specials;

/// <summary>Records what a client shows of a player's special.</summary>
internal sealed class SpecialDiary : Behaviour, ISpecial, IEffect
{
    public List<string> Entries { get; } = [];

    public void StartSpecial(SpecialProperties properties) => Write("+", properties);

    public void StopSpecial(SpecialProperties properties) => Write("-", properties);

    public void StartPassive(SpecialProperties properties) => Write("passive +", properties);

    public void StopPassive(SpecialProperties properties) => Write("passive -", properties);

    public void StartEffect(EffectType effect, float durationInSeconds, params object[] objects) => Entries.Add($"effect +{effect}");

    public void StopEffect(EffectType effect, params object[] objects) => Entries.Add($"effect -{effect}");

    /// <summary>
    /// Updates leave no entry, so a diary holds starts and stops only.
    /// </summary>
    public void UpdateEffect(EffectType effect, params object[] objects)
    {
    }

    /// <summary>
    /// A negative damage is left out, while zero is written: "-Name" for -1, "-Name 0" for 0.
    /// </summary>
    private void Write(string sign, SpecialProperties properties) =>
        Entries.Add(properties.Damage < 0 ? $"{sign}{properties.Name}" : $"{sign}{properties.Name} {properties.Damage}");
}
