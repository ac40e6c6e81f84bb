using System.Numerics;
using Engine;
using Engine.Rendering;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Bots;
using Game.Match.Flow;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Thicket.Views;

/// <summary>"Grounds": shows the player in lava that begins to burn, then an opponent who swims away, and another one who hides in a bush.</summary>
[View]
internal sealed class GroundSheet : Behaviour, IView, IPictured
{
    private const string ViewName = "Grounds";
    private const int TileWidth = 620;
    private const int TileHeight = 440;
    private const int TileBottom = 130;
    private const int FramesToSettle = 60;
    private const int Directions = 16;

    /// <summary>Distance of the walk's start from the edge of the ground, and of the watching player from that start, in world units.</summary>
    private const float StartDistance = 1;
    private const float WatcherDistance = 2.5f;

    /// <summary>Distance that opponents walk onto the ground. The picture still contains them there.</summary>
    private const float WalkDepth = 1.3f;

    private const float ArrivalDistance = 0.3f;
    private const float FreeRadius = 1.2f;

    /// <summary>The player must stand farther up in the picture than the opponent, whom the player's name would cover otherwise.</summary>
    private const float SmallestUpwardShare = 0.5f;

    private static readonly BiomeType[] Grounds = [BiomeType.Lava, BiomeType.Water, BiomeType.BushDefault];

    /// <summary>The frames of the pictures. Those of lava are later, because it heats up slowly.</summary>
    private static readonly int[] Moments = [1, 14, 22, 30, 38, 60];
    private static readonly int[] HotMoments = [1, 50, 100, 240, 270, 300];

    private StagedMatch _match = null!;
    private MovementController _walker = null!;
    private Vector2 _goal;
    private int _row;
    private int _frame = -FramesToSettle;

    private int[] Shown => Grounds[_row] == BiomeType.Lava ? HotMoments : Moments;

    public static bool Show(string name)
    {
        if (!name.Equals(ViewName, StringComparison.OrdinalIgnoreCase))
            return false;

        new SceneObject(ViewName).AddComponent<GroundSheet>()._match = StagedMatch.Play(nameof(CharacterEnum.Fox), mode: "solo");
        return true;
    }

    public void Save(IRenderDevice device, string file)
    {
        var sheet = new ContactSheet(Moments.Length, Grounds.Length, TileWidth, TileHeight);
        ((SkippingClock)Runtime.Current.Options.RealClock).Stop();
        while (_row < Grounds.Length)
        {
            var (row, moment) = (_row, Array.IndexOf(Shown, _frame));
            ContactSheet.Pass(device, isDrawn: moment >= 0);
            if (moment >= 0)
                sheet.Add(device, -TileWidth / 2, TileBottom, moment, row);
        }

        sheet.Save(file);
    }

    protected override void Update()
    {
        if (_row >= Grounds.Length || !_match.IsReady)
            return;

        if (_frame == -FramesToSettle)
            Begin(_match.Own, Grounds[_row]);
        else if (_frame == 0 && Grounds[_row] == BiomeType.Lava && Runtime.Current.Scenes.FindFirst<LavaController>()!.State != LavaState.Warm)
            return;
        else if (_frame >= 0)
            Walk();

        if (++_frame <= Shown[^1] + 1)
            return;

        _frame = -FramesToSettle;
        _row++;
    }

    private void Walk()
    {
        var way = _goal - _walker.Transform.Position.ToVector2();
        if (way.Length() > ArrivalDistance)
            _walker.Move(new MoveGameInput(Vector2.Normalize(way), GameCore.Tick));
    }

    private void Begin(PlayerController own, BiomeType ground)
    {
        _goal = MatchView.FindGround(ground).ToVector2();
        var (start, outwards) = FindShore(ground, _goal);
        var place = start + outwards * (ground == BiomeType.Lava ? 0 : WatcherDistance);
        var opponent = StagedMatch.Face(own, place.ToVector3(), distance: 20)!;
        _walker = own.GetComponent<MovementController>()!;
        if (ground == BiomeType.Lava)
            return;

        _walker = opponent.GetComponent<MovementController>()!;
        _walker.GetComponent<PlayerBotController>()!.Enabled = false;
        _walker.UnlockMovement(LockOrigin.Unknown, -1);
        _walker.SyncWarp(start.ToVector3());
        _goal = start - outwards * (StartDistance + WalkDepth);
    }

    /// <summary>Finds a place from which a straight way leads onto the ground.</summary>
    private static (Vector2 Start, Vector2 Outwards) FindShore(BiomeType ground, Vector2 middle)
    {
        for (var distance = 1f; ; distance += 0.5f)
        {
            for (var i = 0; i < Directions; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / Directions);
                var outwards = new Vector2(sin, cos);
                if (outwards.Y > SmallestUpwardShare && IsFree(distance) && IsFree(distance + StartDistance) && IsFree(distance + StartDistance + WatcherDistance))
                    return (middle + outwards * (distance + StartDistance), outwards);

                bool IsFree(float away)
                {
                    var (place, arena) = (middle + outwards * away, ArenaRoot.Current!);
                    return arena.Map[place].Type is var floor && floor != ground && !floor.IsWater() && floor != BiomeType.Lava && !arena.IsBuiltOn(place, FreeRadius);
                }
            }
        }
    }
}
