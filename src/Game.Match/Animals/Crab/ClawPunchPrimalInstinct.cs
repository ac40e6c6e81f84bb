/*
 * Raises the damage, duration and stun of a special by fixed amounts, through one local helper
 * that leaves out a value the special does not have.
 */
using Game.Match.Instincts;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Makes the crab's claw stronger.</summary>
public sealed partial class ClawPunchPrimalInstinct : SkillPrimalInstinct
{
    [Field] private short _damageModifier = 150;

    /// <summary>Change in milliseconds; the next value as well.</summary>
    [Field] private short _durationModifier;

    [Field] private short _stunModifier = 500;

    protected override void Change(NetworkData special)
    {
        Add(NetworkDataType.Damage, _damageModifier);
        Add(NetworkDataType.Duration, _durationModifier);
        Add(NetworkDataType.Stun, _stunModifier);

        void Add(NetworkDataType type, short more)
        {
            // The sum is an int and is clamped before the cast: 32700 + 150 becomes 32767 instead
            // of wrapping to a negative short.
            if (special.TryGet(type, out short value))
                special.Set((short)Math.Clamp(value + more, 0, short.MaxValue), type);
        }
    }
}
