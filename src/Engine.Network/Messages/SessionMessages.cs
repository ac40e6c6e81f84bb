namespace Engine.Network;

/// <summary>A client asks for a player object.</summary>
[Wire]
public readonly partial record struct AddPlayerMessage;

/// <summary>Tells the other side, in a number and a text, why it cannot go on.</summary>
[Wire]
public readonly partial record struct ErrorMessage(byte Type, string? Text)
{
    public override string ToString() => $"[ErrorMessage:{Type}] {Text}";
}

/// <summary>A client can receive objects from now on. The server has marked it so before a handler hears of it.</summary>
[Wire]
public readonly partial record struct ReadyMessage;

/// <summary>The server asks a client to load a scene next to what it has.</summary>
[Wire]
public readonly partial record struct SceneMessage(string? Name);
