/*
 * Checks that what is drawn at a player stays with the drawn animal, and that stickers disappear
 * when their player dies. The constructor lets two players join a dedicated match and waits for
 * its start, so each test begins with a running game. Tests act inside a visitor's side and use
 * Find to get from a player to the copy which that viewer sees. The test framework makes a new
 * instance for each case, so no case inherits another's match.
 */
using System.Numerics;
using Game.Match.Arena;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Stickers;
using Game.Match.Tests.Flow;
using Game.Match.Visibility;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Tests.Movement;

public sealed class DrawnPlaceTests : IDisposable
{
    private readonly OpenMatch _match = OpenMatch.Dedicated();
    private readonly Visitor _ann;
    private readonly Visitor _ben;

    public DrawnPlaceTests()
    {
        (_ann, _ben) = (_match.Join("Ann"), _match.Join("Ben"));
        _match.WaitForStart();
    }

    /// <summary>Players move in ticks, and their drawn animals in frames. Hints and signs that follow the player's own position tremble beside the animal.</summary>
    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void What_hangs_on_a_running_animal_moves_with_it(int framesPerSecond)
    {
        _ann.Run(0, 1);
        _ben.Run(0, 1);
        // Both animals are well under way before anything is measured.
        _match.Wait(1);
        foreach (var viewer in (Visitor[])[_ann, _ben])
            ShowSticker(viewer);

        _ann.Side.Run(() =>
        {
            // Ring and hint are switched on in Ann's view only, which is why they are noted below
            // with her as the viewer.
            Find(_ann, _ann).GetComponent<GrassRingController>()!.AlwaysShown = VisibilityType.Grass;
            Find(_ann, _ann).AddComponent<SnapHintRenderer>().OnTargetChange(Find(_ann, _ben), Find(_ann, _ann), InventorySlotType.Special);
        });

        var shown = new Dictionary<string, List<Vector2>>();
        // The loop covers one second at any frame rate, for example 60 frames of 1/60 second.
        for (var frame = 0; frame < framesPerSecond; frame++)
        {
            _ann.Do(static input => input.AimWeapon(Vector2.UnitX, InventorySlotType.FirstWeapon, isCancelling: false));
            _match.Wait(1.0 / framesPerSecond, _ => framesPerSecond);

            // Some of them appear only in the first frames.
            if (frame < 3)
                continue;

            Note<StickerRenderer>(_ann, _ann);
            Note<StickerRenderer>(_ben, _ann);
            Note<GrassRingRenderer>(_ann, _ann);
            Note<GroundHint>(_ann, _ann);
            Note<GroundHint>(_ann, _ben);
        }

        // The keys combine type, player and viewer, so the five calls of Note must leave five
        // separate entries.
        Assert.Equal(5, shown.Count);
        // Each offset is compared with the one of the next frame: 60 frames leave 57 offsets and
        // 56 steps. Only the change is limited, so an object may well be drawn at a constant
        // distance from its animal.
        foreach (var (name, places) in shown)
            Assert.True(places.Zip(places.Skip(1), Vector2.Distance).Max() < 0.01f, $"{name} trembles");

        // Notes how far the nearest of these objects is from an animal.
        void Note<T>(Visitor viewer, Visitor player) where T : Component => viewer.Side.Run(() =>
        {
            var animal = Find(viewer, player).GetComponentInChildren<PlayerRenderer>()!.Transform.Position.ToVector2();
            // The scene can hold such objects for both players, so the nearest one is taken as
            // this animal's. If there is none, MinBy throws and the test fails here.
            var way = Runtime.Current.Scenes.FindAll<T>().Select(found => found.Transform.Position.ToVector2() - animal).MinBy(static way => way.Length());
            var name = $"{typeof(T).Name} of {player.Own!.Profile!.Name} for {viewer.Own!.Profile!.Name}";
            shown.TryAdd(name, []);
            shown[name].Add(way);
        });
    }

    [Fact]
    public void A_sticker_vanishes_with_its_player()
    {
        ShowSticker(_ben);
        _match.Wait(0.1);
        // Without this check, the later one would also pass if no sticker had ever appeared.
        Assert.True(IsShown());

        _match.Kill([_match.ServerSide.Find(_ann.Own!).SceneObject]);
        _match.Wait(0.1);
        Assert.False(IsShown());

        // One that was still on its way does not appear over the empty place.
        ShowSticker(_ben);
        // No time passes after the call, so the sticker must not even appear for a moment.
        Assert.False(IsShown());

        bool IsShown() => _ben.Side.Run(static () => Runtime.Current.Scenes.FindFirst<StickerRenderer>().Exists());
    }

    public void Dispose() => _match.Dispose();

    /// <summary>
    /// Own is the player's copy on the player's own side. Find turns it into the viewer's copy, and
    /// throws if the viewer's side does not know it.
    /// </summary>
    private static SceneObject Find(Visitor viewer, Visitor player) => viewer.Side.Find(player.Own!).SceneObject;

    private void ShowSticker(Visitor viewer) =>
        viewer.Side.Run(() => Find(viewer, _ann).GetComponent<StickerRendererController>()!.ShowSticker("default_type0", stickerDuration: 5000));
}
