using Engine.Particles;

namespace Game.Match.Weapons;

/// <summary>Draws one of several presents in place of a barrel, each with other contents.</summary>
public sealed partial class ChristmasBarrelRenderer : BarrelRenderer
{
    [Dependency] private static partial RandomSource Random { get; }

    /// <summary>The presents, and in the same order their contents, which fly out.</summary>
    [Field] private SceneObject[] _giftsArray = [];
    [Field] private ParticleSystem[] _giftsExplosionsArray = [];

    protected override void AwakeCallback()
    {
        var gift = Random.Next(_giftsArray.Length);
        BarrelObj = _giftsArray[gift].Instantiate(SceneObject);
        BarrelExplosion.Template = _giftsExplosionsArray[gift];
    }
}
