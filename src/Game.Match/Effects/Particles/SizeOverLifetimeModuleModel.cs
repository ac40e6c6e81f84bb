using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's size over lifetime module.</summary>
[Snapshot(typeof(SizeOverLifetimeModule))]
public readonly partial struct SizeOverLifetimeModuleModel
{
    private readonly bool _enabled;
    private readonly bool _separateAxes;
    private readonly MinMaxCurve _x;
    private readonly float _xMultiplier;
    private readonly MinMaxCurve _y;
    private readonly float _yMultiplier;
    private readonly MinMaxCurve _z;
    private readonly float _zMultiplier;
}
