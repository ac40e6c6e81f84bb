namespace Engine.Network;

/// <summary>Tells the other side, in a number and a text, why it cannot go on.</summary>
[Wire]
public readonly partial record struct ErrorMessage(byte Type, string? Text)
{
    public override string ToString() => $"[ErrorMessage:{Type}] {Text}";
}
