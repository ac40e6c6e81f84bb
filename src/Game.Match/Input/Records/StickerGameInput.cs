using Engine.Network;

namespace Game.Match.Input;

/// <summary>The player shows a sticker.</summary>
/// <param name="type">The sticker's key.</param>
/// <param name="duration">For how many milliseconds.</param>
public sealed class StickerGameInput(string? type, short duration) : GameInput
{
    internal StickerGameInput(NetworkReader reader) : this(reader.ReadText(), reader.ReadInt16())
    {
    }

    public string? Type { get; } = type;
    public short Duration { get; } = duration;

    public override InputType GetInputType() => InputType.Sticker;

    /// <summary>Opponents do not see it.</summary>
    public bool OnlyForTeam() => Type?.Contains("team", StringComparison.Ordinal) == true;

    protected override void SerializeInternal(NetworkWriter writer)
    {
        writer.WriteText(Type);
        writer.WriteInt16(Duration);
    }
}
