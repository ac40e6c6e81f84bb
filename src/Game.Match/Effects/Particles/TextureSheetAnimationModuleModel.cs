/*
 * Holds one texture sheet animation configuration in read-only fields, and rebuilds a target
 * module's sprite list from its own array.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Ui;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's texture sheet animation module.</summary>
[Snapshot(typeof(TextureSheetAnimationModule))]
public readonly partial struct TextureSheetAnimationModuleModel
{
    private readonly SheetAnimation _animation;
    private readonly int _cycleCount;
    private readonly bool _enabled;
    private readonly float _fps;
    private readonly MinMaxCurve _frameOverTime;
    private readonly float _frameOverTimeMultiplier;
    private readonly SheetMode _mode;
    private readonly int _numTilesX;
    private readonly int _numTilesY;
    private readonly SheetRowMode _rowMode;
    private readonly int _rowIndex;
    private readonly Vector2 _speedRange;
    private readonly int _spriteCount;
    private readonly MinMaxCurve _startFrame;
    private readonly float _startFrameMultiplier;
    private readonly SheetTimeMode _timeMode;
    /// <summary>
    /// Entries may be null, and PopulateLists filters them out.
    /// </summary>
    private readonly Sprite?[] _sprites;

    partial void PopulateLists(TextureSheetAnimationModule target)
    {
        // A pooled system can still hold sprites of an earlier effect, and the new ones would be
        // appended to them.
        target.Sprites.Clear();
        foreach (var sprite in _sprites)
        {
            // Skipping closes gaps: from A, null, C the target gets A, C, and C moves from index 2
            // to 1.
            if (sprite.Exists())
                target.Sprites.Add(sprite);
        }
    }
}
