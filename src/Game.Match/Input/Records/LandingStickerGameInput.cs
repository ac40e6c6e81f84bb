using Engine.Network;

namespace Game.Match.Input;

/// <summary>The player shows a sticker while all choose where to land.</summary>
/// <param name="type">The sticker's key.</param>
public sealed class LandingStickerGameInput(string? type) : GameInput
{
    internal LandingStickerGameInput(NetworkReader reader) : this(reader.ReadText())
    {
    }

    public string? Type { get; } = type;

    public override InputType GetInputType() => InputType.LandingSticker;

    /// <summary>Opponents do not see it.</summary>
    public bool OnlyForTeam() => Type?.Contains("team", StringComparison.Ordinal) == true;

    protected override void SerializeInternal(NetworkWriter writer) => writer.WriteText(Type);
}
