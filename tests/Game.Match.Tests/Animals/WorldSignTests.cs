/*
 * Checks that markers which a special places in the world do not follow the animal that made them.
 * One test uses a bare lemur renderer from Create, and the other a rat that a client plays in a
 * match. Both show the special first, move the animal afterwards and then look for the marker at
 * the place noted before.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Sculpting;
using Game.Match.Animals;
using Game.Match.Specials;
using Game.Match.Tests.Flow;
using Game.Match.Weapons;
using Game.Testing;

namespace Game.Match.Tests.Animals;

/// <summary>A sign that an animal shows at a place stays there while the animal runs on.</summary>
public sealed class WorldSignTests : RuntimeTest
{
    private static readonly Vector3 Place = new(8, 0, 4);

    [Fact]
    public void A_lemurs_ring_lies_around_the_next_head()
    {
        var lemur = Create("Lemur");
        lemur.ShowSpecialAnim(new SpecialProperties("Leap", Position: Place, TargetNetId: 7, IsLocalPlayer: true));
        // The lemur is moved and turned after the ring appears. A ring attached to it would move
        // along and miss Place.
        lemur.Transform.SetPose(new Vector3(3, 0, 0), Rotation.Yaw(70));
        Frames(2);
        var ring = Assert.Single(Runtime.Scenes.FindAll<GroundHint>());
        Assert.Equal(Place, ring.Transform.Position with { Y = 0 });
        // Although the ring does not follow the lemur, it must not outlive it.
        lemur.SceneObject.Destroy();
        Frames(2);
        Assert.False(ring.Exists());
    }

    [Fact]
    public void A_rats_sign_stands_where_it_sends_its_rats()
    {
        using var match = OpenMatch.Dedicated(animals: ["rat", "frog"]);
        match.Characters["ann"] = "rat";
        var ann = match.Join("ann");
        match.Wait(3);
        // The expected place is noted at the moment of the command: a range of 6 along the X axis
        // ends six units to the side of the rat. It has to be read before ann runs on.
        var place = ann.Side.Run(() =>
        {
            var rat = ann.Own!.GetComponentInChildren<RatRenderer>()!;
            rat.ShowSpecialAnim(new SpecialProperties("Command", Range: 6, PlayerNetId: ann.Own.NetId) { MoveDir = Vector2.UnitX });
            return rat.Transform.Position + new Vector3(6, 0, 0);
        });
        ann.Run(0, 1);
        match.Wait(0.5);
        // The sign's height is set to zero but the place keeps its own, so the comparison relies
        // on the rat standing at ground level.
        Assert.Contains(ann.Side.Runtime.Scenes.FindAll<ParticleSystem>(), sign => sign.IsPlaying && Vector3.Distance(sign.Transform.Position with { Y = 0 }, place) < 0.1f);
    }

    private CharacterRenderer Create(string name)
    {
        ContentTypes.Include(typeof(CharacterRenderer).Assembly);
        var assets = Runtime.Get<AssetDatabase>();
        var animal = CharacterRenderer.Create(assets.Load<Model>(name)!, assets.Load<SceneObject>($"{name}Renderer"), new SceneObject("Player"));
        Frames(1);
        return animal;
    }
}
