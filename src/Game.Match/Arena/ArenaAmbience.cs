using System.Numerics;
using Game.Match.Cameras;
using Game.Platform.Geometry;
using Game.Platform.Preferences;

namespace Game.Match.Arena;

/// <summary>
/// Plays background sounds that fit the part of the arena around the player: birds over meadows, wind over snow, surf at the beach.
/// </summary>
public sealed partial class ArenaAmbience : Behaviour
{
    [Dependency] private partial AudioSystem Audio { get; }

    /// <summary>Time for which the surroundings have to stay the same, so that crossing a path does not interrupt the sound of a forest.</summary>
    private const float SecondsToSettle = 0.8f;

    private const float FadeSeconds = 2.5f;
    private const float BeachWidth = 26;

    /// <summary>Points around the player at which lava is still heard, in world units.</summary>
    private static readonly Vector2[] Around = [new(9, 0), new(-9, 0), new(0, 9), new(0, -9)];

    private string _heard = "";
    private string _next = "";
    private float _seconds;
    private uint _playing;

    protected override void Update()
    {
        var camera = GameplayCameraController.Main;
        if (!camera.Exists() || !ArenaRoot.Current.Exists())
            return;

        _seconds += Runtime.Current.Time.Delta;
        if (_seconds < SecondsToSettle)
            return;

        _seconds = 0;
        var around = SoundAt(ArenaRoot.Current, camera.PlayerPosition.ToVector2()) ?? _heard;
        var isSettled = around == _next;
        _next = around;
        if (!isSettled || _next == _heard)
            return;

        _heard = _next;
        Audio.Stop(_playing, FadeSeconds);
        _playing = PlayerPreferences.SoundFxOn ? Audio.Post(_heard) : 0;
    }

    protected override void OnDestroy()
    {
        Audio.Stop(_playing, FadeSeconds);
        base.OnDestroy();
    }

    /// <summary>Returns the sound for a place; none where the ground does not decide, such as on paths.</summary>
    private static string? SoundAt(ArenaRoot arena, Vector2 place)
    {
        foreach (var way in Around)
        {
            if (ArenaRoot.FloorAt(place + way) == BiomeType.Lava)
                return "LavaAir";
        }

        return arena.DistanceOutside(place) > -BeachWidth ? "BeachAir" : ArenaRoot.FloorAt(place) switch
        {
            BiomeType.Snow or BiomeType.Ice or BiomeType.BushSnow => "SnowAir",
            BiomeType.BushDefault or BiomeType.BushJungle or BiomeType.BushSavannah => "ForestAir",
            BiomeType.GrassDefault or BiomeType.GrassSavannah => "MeadowAir",
            _ => null,
        };
    }
}
