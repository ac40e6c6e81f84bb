namespace Engine.Network;

/// <summary>The server asks a client to load a scene next to what it has.</summary>
[Wire]
public readonly partial record struct SceneMessage(string? Name);
