/*
 * Filters stereo samples, sums their squares and turns every 3 full seconds into one level. Add
 * accepts a recording in pieces of whole stereo pairs, because filters, sum and frame count carry
 * over between calls. ToString sums up what has gathered so far and changes nothing. Nothing
 * resets the state, so an instance measures one recording.
 */
namespace Thicket.Views;

/// <summary>Measures loudness as perceived by ears, which are more sensitive to high notes and less to the lowest ones.</summary>
internal sealed class LoudnessMeter
{
    private const int Channels = 2;
    private const int BlockFrames = AudioClip.Rate * 3;

    /// <summary>The level above which the mixer limits samples.</summary>
    private const float LimiterThreshold = 0.7f;

    private const float SilenceLoudness = -70;

    /// <summary>
    /// Filters remember earlier samples, so a shared one would blend left into right.
    /// </summary>
    private readonly Filter[] _shelf = [Filter.HighShelf(), Filter.HighShelf()];
    private readonly Filter[] _pass = [Filter.HighPass(), Filter.HighPass()];
    private readonly List<double> _blocks = [];
    private double _sum;
    private long _samples;
    private long _limited;
    private int _frames;
    private float _peak;

    /// <param name="samples">Interleaved stereo samples.</param>
    public void Add(ReadOnlySpan<float> samples)
    {
        for (var i = 0; i < samples.Length; i++)
        {
            var height = MathF.Abs(samples[i]);
            _peak = MathF.Max(_peak, height);
            _limited += height > LimiterThreshold ? 1 : 0;
            _samples++;
            var heard = _pass[i % Channels].Next(_shelf[i % Channels].Next(samples[i]));
            _sum += heard * heard;
            if (i % Channels == 0 || ++_frames < BlockFrames)
                continue;

            // The sum holds both channels but is divided by frames, so their powers add up instead
            // of being averaged. A last piece shorter than 3 seconds gets no level.
            _blocks.Add(LevelOf(_sum / BlockFrames));
            (_sum, _frames) = (0, 0);
        }
    }

    public override string ToString()
    {
        var heard = _blocks.Where(static level => level > SilenceLoudness).ToArray();
        if (heard.Length == 0)
            return "Nothing was heard.";

        // Averages powers, not levels, so that loud pieces weigh more: -20 and -30 give about
        // -22.6, not -25.
        var mean = LevelOf(heard.Average(static level => Math.Pow(10, (level + 0.691) / 10)));
        return $"""
            highest sample {_peak:0.00}, {100.0 * _limited / Math.Max(1, _samples):0.00} % of them limited
            loudness {mean:0.0} LUFS, in pieces of 3 seconds from {heard.Min():0.0} to {heard.Max():0.0}
            """;
    }

    /// <summary>
    /// The lower bound keeps the logarithm finite. Pure silence gives about -120.7, which ToString
    /// leaves out as unheard.
    /// </summary>
    private static double LevelOf(double power) => -0.691 + 10 * Math.Log10(Math.Max(power, 1e-12));

    /// <summary>A second-order filter with the weights of ITU-R BS.1770.</summary>
    private sealed class Filter(double b0, double b1, double b2, double a1, double a2)
    {
        private double _x1, _x2, _y1, _y2;

        public static Filter HighShelf() => Make(1681.97, 0.70718, 3.99984, isShelf: true);

        public static Filter HighPass() => Make(38.1355, 0.50033, 0, isShelf: false);

        public double Next(double x)
        {
            var y = b0 * x + b1 * _x1 + b2 * _x2 - a1 * _y1 - a2 * _y2;
            (_x2, _x1, _y2, _y1) = (_x1, x, _y1, y);
            return y;
        }

        private static Filter Make(double frequency, double quality, double gain, bool isShelf)
        {
            var k = Math.Tan(Math.PI * frequency / AudioClip.Rate);
            var scale = 1 + k / quality + k * k;
            var (a1, a2) = (2 * (k * k - 1) / scale, (1 - k / quality + k * k) / scale);
            // These weights add up to 0, so a constant input fades to nothing.
            if (!isShelf)
                return new Filter(1, -2, 1, a1, a2);

            // Turns decibels into a factor: 3.99984 gives about 1.585. The highest notes are
            // raised by it, while the lowest keep their strength.
            var high = Math.Pow(10, gain / 20);
            var middle = Math.Pow(high, 0.4996667741545416);
            return new Filter((high + middle * k / quality + k * k) / scale, 2 * (k * k - high) / scale, (high - middle * k / quality + k * k) / scale, a1, a2);
        }
    }
}
