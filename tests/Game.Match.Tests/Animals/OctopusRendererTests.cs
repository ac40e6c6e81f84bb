/*
 * Checks, with the renderer alone and no match around it, that an ink shot lands although its
 * octopus dies meanwhile. The test starts the special's animation, kills the octopus during the
 * flight and then watches two children of the "Ink" object: "Blob", drawn while the ink flies, and
 * "Enemy", whose particles play at the landing point.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Specials;
using Game.Testing;

namespace Game.Match.Tests.Animals;

public sealed class OctopusRendererTests : RuntimeTest
{
    [Fact]
    public void The_ink_of_a_dead_octopus_still_lands()
    {
        ContentTypes.Include(typeof(CharacterRenderer).Assembly);
        var assets = Runtime.Get<AssetDatabase>();
        var octopus = CharacterRenderer.Create(assets.Load<Model>("Octopus")!, assets.Load<SceneObject>("OctopusRenderer"), new SceneObject("Player"));
        Frames(1);
        var ink = new SpecialProperties("InkBlob", Duration: 4, Radius: 3, Position: new Vector3(5, 0, 0), TravelTime: 0.5f);
        octopus.ShowSpecialAnim(ink);
        Frames(10);
        octopus.OnDeath();
        octopus.Look.SetConcealment(0);
        Assert.Equal((true, false), (IsShown("Blob"), IsPlaying("Enemy")));
        Frames(40);
        Assert.Equal((false, true), (IsShown("Blob"), IsPlaying("Enemy")));
        Assert.Equal(ink.Position, Find("Enemy").Position);
    }

    /// <summary>
    /// Inactive objects are searched too, and the parent's name rules out namesakes elsewhere.
    /// Single fails the test unless exactly one is left.
    /// </summary>
    private Transform Find(string name) => Runtime.Scenes.FindAll<Transform>(includeInactive: true).Single(found => found.Name == name && found.Parent.Exists() && found.Parent.Name == "Ink");

    /// <summary>
    /// The list pattern demands at least one renderer, since TrueForAll alone would be true for an
    /// empty array.
    /// </summary>
    private bool IsShown(string name) => Find(name).GetComponentsInChildren<Renderer>() is [_, ..] drawn && Array.TrueForAll(drawn, static renderer => renderer.Enabled);

    private bool IsPlaying(string name) => Find(name).GetComponent<PooledParticleSystem>()!.IsPlaying;
}
