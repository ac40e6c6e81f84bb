namespace Engine.Network;

/// <summary>A client can receive objects from now on. The server has marked it so before a handler hears of it.</summary>
[Wire]
public readonly partial record struct ReadyMessage;
