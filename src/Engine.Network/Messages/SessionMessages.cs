namespace Engine.Network;

/// <summary>Sent by a client to request a player object.</summary>
[Wire]
public readonly partial record struct AddPlayerMessage;

/// <summary>Tells the other side by a number and a text why the session cannot continue.</summary>
[Wire]
public readonly partial record struct ErrorMessage(byte Type, string? Text)
{
    public override string ToString() => $"[ErrorMessage:{Type}] {Text}";
}

/// <summary>
/// Sent by a client that can receive objects from now on. The server has already marked the connection as ready when a handler receives it.
/// </summary>
[Wire]
public readonly partial record struct ReadyMessage;

/// <summary>Sent by the server to make a client load a scene in addition to the present ones.</summary>
[Wire]
public readonly partial record struct SceneMessage(string? Name);
