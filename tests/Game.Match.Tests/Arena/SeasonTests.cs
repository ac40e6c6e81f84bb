/*
 * Checks festival decorations by instantiating their assets in a bare runtime and running frames,
 * without a match. Pumpkins and barrels are broken, and the names of their active children or
 * shown models tell which look was chosen. Flocks of bats are followed by position over many
 * frames. Make puts each asset at the same place, (10, 0, 4), on which the expected positions of
 * the flock depend.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;
using Game.Match.Arena;
using Game.Match.Weapons;
using Game.Platform.Preferences;
using Game.Testing;

namespace Game.Match.Tests.Arena;

/// <summary>Decorations that stand in arenas only during festivals.</summary>
public sealed class SeasonTests : RuntimeTest
{
    public SeasonTests() => ContentTypes.Include(typeof(BatSoftBoid).Assembly);

    /// <summary>
    /// Each call makes a new pumpkin, so the alternation between the two ways of breaking has to
    /// outlast a single pumpkin. The pieces must still be there after 60 frames and gone after 130.
    /// </summary>
    [Fact]
    public void Pumpkins_break_in_turns_and_their_pieces_vanish()
    {
        Assert.Equal(["Opened", "Shattered", "Opened"], Enumerable.Range(0, 3).Select(_ => Break()).ToArray());

        string Break()
        {
            var pumpkin = Make("HalloweenBarrel").GetComponentInChildren<PumpkinBarrelRenderer>()!;
            Assert.Empty(Shown(pumpkin));
            pumpkin.PlayExplosionAnimation();
            Frames(60);
            var way = Assert.Single(Shown(pumpkin));
            Frames(70);
            Assert.Empty(Shown(pumpkin));
            return way;
        }

        static string[] Shown(PumpkinBarrelRenderer pumpkin) =>
            [.. pumpkin.Transform.Children.Where(static way => way.SceneObject.ActiveSelf).Select(static way => way.SceneObject.Name)];
    }

    [Theory]
    [InlineData("SnowedIn", "Gift GreenGift BlueGift")]
    [InlineData("Haunted", "JackOLantern")]
    [InlineData("NewYear", "FestiveDrum")]
    [InlineData("GoldenWeek", "CarpBarrel")]
    [InlineData("Birthday", "BalloonBasket BearBalloon FrogBalloon")]
    public void Barrels_dress_up_for_the_season_until_they_burst(string variation, string looks)
    {
        var props = Runtime.Get<AssetDatabase>().Load<VariationSpec>(variation)!.DefaultKitSet.SocketKit;
        HashSet<string> seen = [];
        // The look differs from barrel to barrel, so 40 of them give each of up to three looks
        // many chances to appear. One look at a time must show, and it must vanish in the call of
        // Explode itself, before another frame runs.
        for (var i = 0; i < 40; i++)
        {
            var barrel = SocketSwapperManager.GetSocketOverride("BarrelRenderer", props)!.Instantiate().GetComponent<BarrelRenderer>()!;
            Frames(1);
            var look = Assert.Single(Shown(barrel));
            seen.Add(look);
            barrel.Explode();
            Assert.DoesNotContain(look, Shown(barrel));
            barrel.SceneObject.Destroy();
        }

        Assert.Equal(looks.Split(' ').Order(), seen.Order());

        static string[] Shown(BarrelRenderer barrel) => [.. barrel.GetComponentsInChildren<MeshRenderer>().Select(static shown => shown.Source).OfType<Model>().Select(static model => model.Name)];
    }

    /// <summary>
    /// The flock circles 3.2 units above the ground, but its sound sits at Y = 0. After 3600 frames
    /// each bat must still be 0.5 to 6 units from the middle, so bats neither drift away nor
    /// collapse into one point.
    /// </summary>
    [Fact]
    public void Bats_go_on_circling_around_their_middle_and_are_heard_on_the_ground()
    {
        var flock = Make("BatFlock");
        Assert.Equal(new Vector3(10, 0, 4), flock.GetComponentInChildren<AmbientSoundEnabler>()!.Transform.Position);
        Frames(1);
        var bats = flock.GetComponentsInChildren<BatSoftBoidCell>();
        Vector3[] before = [.. bats.Select(static bat => bat.Transform.Position)];
        Frames(60);
        Assert.All(bats.Zip(before), static bat => Assert.True(Vector3.Distance(bat.First.Transform.Position, bat.Second) > 1));
        Frames(3600);
        Assert.All(bats, static bat => Assert.InRange(Vector3.Distance(bat.Transform.Position, new Vector3(10, 3.2f, 4)), 0.5f, 6));
    }

    [Theory]
    [InlineData(0, 3)]
    [InlineData(1, 5)]
    public void A_flock_is_smaller_where_pictures_have_to_be_cheap(int level, int bats)
    {
        // The level is applied before the flock is made, because the number of bats is counted
        // right after that, without a frame in between.
        Runtime.Get<QualityManager>().ApplyQualityLevel(level, save: false);
        Assert.Equal(bats, Make("BatFlock").GetComponentsInChildren<BatSoftBoidCell>().Length);
    }

    private SceneObject Make(string name) => Runtime.Get<AssetDatabase>().Load<SceneObject>(name)!.Instantiate(new Vector3(10, 0, 4), Quaternion.Identity);
}
