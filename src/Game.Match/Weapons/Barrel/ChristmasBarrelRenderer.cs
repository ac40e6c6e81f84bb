using Engine.Particles;

namespace Game.Match.Weapons;

/// <summary>A present in place of a barrel: one of several, each with something else in it.</summary>
public sealed partial class ChristmasBarrelRenderer : BarrelRenderer
{
    [Dependency] private static partial RandomSource Random { get; }

    /// <summary>The presents, and in the same order what flies out of them.</summary>
    [Field] private SceneObject[] _giftsArray = [];
    [Field] private ParticleSystem[] _giftsExplosionsArray = [];

    protected override void AwakeCallback()
    {
        var gift = Random.Next(_giftsArray.Length);
        BarrelObj = _giftsArray[gift].Instantiate(SceneObject);
        BarrelExplosion.Template = _giftsExplosionsArray[gift];
    }
}
