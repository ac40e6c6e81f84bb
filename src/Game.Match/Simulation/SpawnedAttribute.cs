using Engine.Network;

namespace Game.Match.Simulation;

/// <summary>Marks components that the server spawns, from the template with the component's name or with the given name.</summary>
public sealed class SpawnedAttribute(string? template = null) : ClassAttribute<NetworkBehaviour>
{
    public string Template => template ?? Class.Name;
}
