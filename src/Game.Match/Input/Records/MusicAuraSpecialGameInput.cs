/*
 * Extends the special input with the chosen effect, which travels as a 16-bit number behind
 * everything that the base writes.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player chooses what to play.</summary>
public sealed class MusicAuraSpecialGameInput : SpecialGameInput
{
    /// <summary>
    /// The slot is fixed to Special and the base's third argument to 0, so callers choose only
    /// direction, tick and effect.
    /// </summary>
    public MusicAuraSpecialGameInput(Vector2 direction, int inputTick, MusicAuraType type) : base(direction, inputTick, 0, InventorySlotType.Special) => Type = type;

    internal MusicAuraSpecialGameInput(NetworkReader reader) : base(reader) => Type = (MusicAuraType)reader.ReadInt16();

    public MusicAuraType Type { get; }

    public override InputType GetInputType() => InputType.MusicAura;

    protected override void SerializeInternal(NetworkWriter writer)
    {
        base.SerializeInternal(writer);
        writer.WriteInt16((short)Type);
    }
}
