namespace Game.Match.Arena;

/// <summary>Tells level designers which biome an object should have below it.</summary>
public sealed partial class BiomeInjector : Component
{
    [Field] public BiomeType Biome { get; set; }
    [Field] public SceneObject? TargetObj { get; set; }
}
