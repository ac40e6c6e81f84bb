namespace Engine.Network;

/// <summary>A client asks for a player object.</summary>
[Wire]
public readonly partial record struct AddPlayerMessage;
