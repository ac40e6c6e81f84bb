using Engine.Network;

namespace Game.Match.Input;

/// <summary>The player no longer aims a weapon.</summary>
/// <param name="delayToHide">In how many ticks that shows.</param>
public sealed class AimHideGameInput(short delayToHide) : GameInput
{
    internal AimHideGameInput(NetworkReader reader) : this(reader.ReadInt16())
    {
    }

    public short DelayToHide { get; } = delayToHide;

    public override InputType GetInputType() => InputType.AimHide;

    protected override void SerializeInternal(NetworkWriter writer) => writer.WriteInt16(DelayToHide);
}
