using Game.Match.Cheats;
using Game.Platform.Samples;

namespace Game.Match.Simulation;

public sealed partial class GameLoop
{
    private const int LatencySamples = 80;

    /// <summary>An update tells with what its tick began, so that it is this old when it leaves.</summary>
    private const int StateAge = 1;

    private readonly MaxDataPool _latencyPool = new(LatencySamples);
    private readonly MaxDataPool _lerpPool = new(LatencySamples);

    /// <summary>How many ticks behind its own tick a client shows what others do.</summary>
    public int Lerp { get; set; } = GameCoreConstants.MinLerpTicks;

    /// <summary>Ticks that a message takes from the server to this client.</summary>
    public int LatencyTicks { get; set; }

    /// <summary>Learns from a message how long it was on its way, in seconds.</summary>
    public void ReceivePing(double delta)
    {
        if (!(delta >= 0))
            return;

        _latencyPool.Add((int)MathF.Ceiling((float)delta * GameConstants.TicksPerSecond));
        LatencyTicks = _latencyPool.GetTop(0.05f);

        _lerpPool.Add(DebugOptionsCheats.UseCustomLerp ? DebugOptionsCheats.Lerp : _latencyPool.GetTop(0.5f) + StateAge + GameCoreConstants.MinLerpTicks);
        var wanted = _lerpPool.GetTop(0.05f);
        if (Lerp < wanted || Lerp - wanted > GameCoreConstants.LerpTicksThreshold)
            Lerp = wanted;
    }
}
