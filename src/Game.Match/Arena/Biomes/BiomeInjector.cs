namespace Game.Match.Arena;

/// <summary>Marks, for whoever builds arenas, what an object should make of the ground below it.</summary>
public sealed partial class BiomeInjector : Component
{
    [Field] public BiomeType Biome { get; set; }
    [Field] public SceneObject? TargetObj { get; set; }
}
