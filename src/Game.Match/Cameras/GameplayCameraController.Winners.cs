using System.Numerics;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Platform.Collections;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Cameras;

/// <remarks>At the end of a match, the camera moves down to the winners.</remarks>
public sealed partial class GameplayCameraController
{
    private const float FinalSeconds = 2;
    private const float FinalFieldOfView = 30;
    private const float FinalHeight = 1.1f;

    /// <summary>Height of the visible area in world units, unless a winner needs more.</summary>
    private const float HeightOfPicture = 3.2f;

    /// <summary>
    /// Height of the screen's centre above the ground, as a share of the visible
    /// height. Several winners have cards below them, which need more room.
    /// </summary>
    private const float MiddleOfOne = 0.24f;
    private const float MiddleOfSeveral = 0.15f;

    /// <summary>Shares of the visible height between the centre and the title, or the subtitle below it.</summary>
    private const float RoomAbove = 0.35f;
    private const float RoomBelowSubtitle = 0.28f;
    private const float JumpHeight = 0.4f;
    private const float WinnerDistance = 1.7f;
    private const float SecondsBetweenCheers = 0.17f;
    private const float WidthOfStage = 5.4f;
    private const float BehindFirst = 1.1f;
    private const float StageRadius = 3;
    private const float ReachOfArms = 0.6f;
    private const float HalfWidthOfView = 5;
    private const float DepthOfView = 10;

    /// <summary>The longest distance between the stage and the camera, in world units.</summary>
    private const float DistanceOfCamera = 8;

    private readonly List<PlayerRenderer> _winners = [];
    private Vector3 _stage;
    private float _heightOfWinners;
    private bool _hasSubtitle;

    public bool IsShowingWinners => _winners.Count > 0;

    private float MiddleOfPicture => _winners.Count > 1 ? MiddleOfSeveral : MiddleOfOne;

    private float PictureHeight => MathF.Max(HeightOfPicture, (_heightOfWinners + JumpHeight) / (MiddleOfPicture + (_hasSubtitle ? RoomBelowSubtitle : RoomAbove)));

    /// <summary>Returns a winner's position relative to the first one: 1 for the next to the right, -1 for the next to the left.</summary>
    public static int PlaceOf(int winner) => (winner + 1) / 2 * (winner % 2 == 0 ? 1 : -1);

    /// <summary>Returns the screen positions of the leftmost and the rightmost winner.</summary>
    public (Vector2 First, Vector2 Last) FindWinners()
    {
        var (first, last) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var winner in _winners)
        {
            var point = _cameraComponent.WorldToScreenPoint(winner.Transform.Position).AsVector2();
            (first, last) = (point.X < first.X ? point : first, point.X > last.X ? point : last);
        }

        return (first, last);
    }

    /// <summary>Shows the winners and hides all other players. Only the first call has an effect.</summary>
    /// <param name="hasSubtitle">True if a second line stands above the winners.</param>
    public void SetMatchWinners(MatchFinishedPlayerStruct[] playersToShow, bool hasSubtitle)
    {
        if (IsShowingWinners || playersToShow.Length == 0)
            return;

        _hasSubtitle = hasSubtitle;

        foreach (var ring in Runtime.Current.Scenes.FindAll<GrassRingRenderer>())
            ring.SceneObject.SetActive(false);

        // Flames of the zone would hide the winners.
        foreach (var fire in Runtime.Current.Scenes.FindAll<RedZoneRendererController>())
            fire.DestroyRenderer();

        var room = MathF.Min(WinnerDistance, WidthOfStage / Math.Max(playersToShow.Length - 1, 1));
        var width = room * playersToShow.Length / 2;
        var stage = _stage = FindStage(PlayerPosition, width);
        var first = stage + new Vector3(playersToShow.Length % 2 == 0 ? room / 2 : 0, 0, 0);
        foreach (var winner in playersToShow)
            AddWinner(winner, first, room);

        if (!IsShowingWinners)
            return;

        if (_winnersParty.Exists())
            _winnersParty.Instantiate().Transform.Position = stage;

        _shakeAnimation.Kill();
        _punchAnimation.Kill();
        ClearView(stage, MathF.Max(StageRadius, width + ReachOfArms));
        var offset = FinalOffset() * (PictureHeight / HeightOfPicture);
        Transform.TweenMove(stage + offset with { Y = FinalHeight }, FinalSeconds).Ease(Ease.InOutSine);
        Tween.Value(_cameraComponent.FieldOfView, FindFinalView(width / offset.Length()), FinalSeconds, view => _cameraComponent.FieldOfView = view).Ease(Ease.InOutSine).For(this);
    }

    /// <summary>Places the first winner in front, and the others alternately to the right and left.</summary>
    private void AddWinner(MatchFinishedPlayerStruct winner, Vector3 first, float room)
    {
        var (character, model) = AnimalLook.Find(winner.PlayerCharacterKey, winner.PlayerSkinId);
        if (!model.Exists())
            return;

        var place = _winners.Count;
        var owner = new SceneObject(model.Name);
        owner.Transform.Position = first + new Vector3(PlaceOf(place) * room, 0, place > 0 ? BehindFirst : 0);
        var shown = PlayerRenderer.Attach(owner, model, character);
        shown.Label.SetPlayerUIVisible(false);
        if (place == 0)
            shown.StartWinAnimation();
        else
            StartRoutine(Cheer(shown, place * SecondsBetweenCheers));

        _winners.Add(shown);
        _heightOfWinners = MathF.Max(_heightOfWinners, model.Mesh.Bounds.Max.Y);
    }

    /// <summary>The winners raise their arms one after the other, because simultaneous movements look artificial.</summary>
    private static IEnumerator<Wait> Cheer(PlayerRenderer winner, float delay)
    {
        yield return Wait.Seconds(delay);
        if (winner.Exists())
            winner.StartWinAnimation();
    }

    private void ShowWinners()
    {
        HideOthers();
        ClearGround();
        Transform.Rotation = Rotation.Look(_stage with { Y = MiddleOfPicture * PictureHeight } - Transform.Position, Vector3.UnitY);
        foreach (var winner in _winners)
        {
            var way = (Transform.Position - winner.Transform.Position).ToVector2();
            if (way != Vector2.Zero)
                winner.Transform.Parent!.Rotation = Rotation.Yaw(Rotation.YawOf(way.ToVector3()));
        }
    }

    /// <summary>Runs in every frame, because some players appear later, such as guards that replace others.</summary>
    private void HideOthers()
    {
        foreach (var player in MainPlayer?.SpawnedPlayers ?? [])
        {
            if (player.Exists() && player.GetComponent<PlayerRendererController>() is { } shown)
                shown.HideRenderer();
        }
    }

    /// <summary>
    /// Hides items and barrels on the ground. Runs in every frame, because the last
    /// player to fall drops items late. Barrels would even be visible through trees.
    /// </summary>
    private static void ClearGround()
    {
        foreach (var tag in (ReadOnlySpan<string>)["Droppable", "Barrel"])
        {
            var things = SceneObjectContainer.GetSceneObjectsWithTag(tag);
            for (var i = things.Count - 1; i >= 0; i--)
            {
                if (things[i].ActiveSelf)
                    things[i].SetActive(false);
            }
        }
    }

    /// <summary>Returns the camera's offset from the stage. Tall screens need more distance to show all winners.</summary>
    private static Vector3 FinalOffset() => new(0, 0, -3.9f - 3.9f * Math.Clamp(FindTallness(), 0.5f, 1));

    /// <summary>Returns the camera's field of view in degrees. Upright screens need a larger one to show all winners.</summary>
    /// <param name="slope">Half the width that has to be visible, relative to its distance.</param>
    private static float FindFinalView(float slope) => MathF.Max(FinalFieldOfView, 2 * MathF.Atan(slope * FindTallness()) * 180 / MathF.PI);

    /// <summary>Returns the height of the screen, relative to its width.</summary>
    private static float FindTallness()
    {
        var screen = Runtime.Current.Get<Screen>();
        return screen.Height / (float)Math.Max(screen.Width, 1);
    }

    /// <summary>Removes plants between the camera and the winners, and trees that reach over the stage.</summary>
    /// <param name="stage">Position of the first winner.</param>
    /// <param name="width">Distance from the middle to the outer edge of the last winner, in world units.</param>
    private static void ClearView(Vector3 stage, float width)
    {
        foreach (var tree in Runtime.Current.Scenes.FindAll<Canopy>())
        {
            var beside = tree.Transform.Position - stage;
            tree.IsHidden |= MathF.Abs(beside.X) - tree.Reach < HalfWidthOfView && beside.Z > -DepthOfView && beside.Z - tree.Reach < BehindFirst;
        }

        var (first, way) = (stage.ToVector2(), FinalOffset().ToVector2());
        foreach (var plants in Runtime.Current.Scenes.FindAll<Foliage>())
        {
            for (var share = 0f; share <= 1; share += 0.25f)
                plants.Mow(first + way * share, width);
        }
    }

    /// <summary>
    /// Returns the nearest dry place without obstacles between it and the camera, and if possible also without any beside the camera.
    /// </summary>
    /// <param name="width">Distance from the middle to the side of the last winner, in world units.</param>
    private static Vector3 FindStage(Vector3 around, float width)
    {
        if (ArenaRoot.Current is var arena && arena.Exists() && arena.Stage is { } stage)
            return stage;

        // Tall objects behind the stage would be visible between the winners' heads, so places with free space behind them are tried first.
        // Between the obstacles of a deathmatch, a place for five winners may be far away.
        var room = MathF.Max(width, 2.2f);
        ReadOnlySpan<(float, float, float, int)> wishes = [(room, room, 14, 500), (room, room, 8, 500), (room, room, 2, 500), (room, 0.6f, 0, 2000), (2.2f, 2.2f, 2, 500), (1.2f, 1.2f, 2, 500)];
        foreach (var (beside, besideCamera, behind, places) in wishes)
        {
            for (var i = 0; i < places; i++)
            {
                var (sin, cos) = MathF.SinCos(i * 2.4f);
                var place = around + new Vector3(sin, 0, cos) * MathF.Sqrt(i);
                if (IsDry(place.ToVector2(), width) && IsFree(place, beside, besideCamera, behind))
                    return place with { Y = 0 };
            }
        }

        return around with { Y = 0 };
    }

    /// <summary>Whether no winner stands in water or lava.</summary>
    private static bool IsDry(Vector2 place, float width)
    {
        for (var side = -1f; side <= 1; side += 0.5f)
        {
            var floor = ArenaRoot.FloorAt(place + new Vector2(side * width, side == 0 ? 0 : BehindFirst));
            if (floor.IsWater() || floor == BiomeType.Lava)
                return false;
        }

        return true;
    }

    /// <param name="beside">Free space on each side of the middle of the stage, in world units.</param>
    /// <param name="besideCamera">Free space on each side of the camera.</param>
    /// <param name="behind">Free space behind the stage.</param>
    private static bool IsFree(Vector3 place, float beside, float besideCamera, float behind)
    {
        for (var away = behind; away >= -DistanceOfCamera; away -= 2)
        {
            var room = float.Lerp(beside, besideCamera, MathF.Max(-away, 0) / DistanceOfCamera);
            var ground = place.ToVector2() + new Vector2(0, away);
            var (arena, floor, side) = (ArenaRoot.Current, ArenaRoot.FloorAt(ground), new Vector2(room, 0));

            // Bridges have rails that would hide the winners. Water hides nothing.
            var isOnBridge = floor == BiomeType.Wood || ArenaRoot.FloorAt(ground - side) == BiomeType.Wood || ArenaRoot.FloorAt(ground + side) == BiomeType.Wood;
            if (arena.Exists() && (arena.IsBuiltOn(ground, room) || isOnBridge || (away > -3 && (arena.DistanceOutside(ground) > 0 || floor.IsFeature()))))
                return false;
        }

        return true;
    }
}
