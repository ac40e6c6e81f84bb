using Engine.Network;

namespace Game.Match.Simulation;

/// <summary>Says that the server puts objects of this component into matches, from the template with the component's name or another one.</summary>
public sealed class SpawnedAttribute(string? template = null) : ClassAttribute<NetworkBehaviour>
{
    public string Template => template ?? Class.Name;
}
