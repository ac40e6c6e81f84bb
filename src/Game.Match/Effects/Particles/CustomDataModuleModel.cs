/*
 * Carries the custom data of a particle system, which is addressed by stream and then by
 * component, so it is read and written in loops. The constructor reads each stream even if the
 * module is disabled, but PopulateModule writes the streams only if it was enabled.
 */
using Engine.Particles;

namespace Game.Match.Effects;

/// <summary>Remembers the settings of a particle system's custom data module.</summary>
public readonly struct CustomDataModuleModel
{
    private readonly bool _enabled;
    private readonly Data[] _data;
    private readonly CustomDataStream[] _streams;

    public CustomDataModuleModel(CustomDataModule module)
    {
        _enabled = module.Enabled;
        // The number of a stream is also its index in _data, so the enum values have to run from 0
        // without gaps.
        _streams = Enum.GetValues<CustomDataStream>();
        _data = new Data[_streams.Length];
        foreach (var stream in _streams)
        {
            var source = module[stream];
            var vectors = new MinMaxCurve[source.VectorComponentCount];
            for (var i = 0; i < vectors.Length; i++)
                vectors[i] = source[i];

            _data[(int)stream] = new Data(source.Color, source.Mode, source.VectorComponentCount, vectors);
        }
    }

    public void PopulateModule(CustomDataModule module)
    {
        module.Enabled = _enabled;
        // The target keeps its old stream values here. A default struct also leaves at this point,
        // before its null arrays are used.
        if (!_enabled)
            return;

        foreach (var stream in _streams)
        {
            var (target, data) = (module[stream], _data[(int)stream]);
            target.VectorComponentCount = data.VectorComponentCount;
            target.Color = data.Color;
            target.Mode = data.Mode;
            for (var i = 0; i < data.VectorComponentCount; i++)
                target[i] = data.Vectors[i];
        }
    }

    /// <summary>Values of one stream.</summary>
    public readonly record struct Data(MinMaxGradient Color, CustomDataMode Mode, int VectorComponentCount, MinMaxCurve[] Vectors);
}
