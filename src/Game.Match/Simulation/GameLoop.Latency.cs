using Game.Match.Cheats;
using Game.Platform.Samples;

namespace Game.Match.Simulation;

public sealed partial class GameLoop
{
    private const int LatencySamples = 80;

    /// <summary>Age in ticks of a state when it is sent, as an update contains the state at the beginning of its tick.</summary>
    private const int StateAge = 1;

    private readonly MaxDataPool _latencyPool = new(LatencySamples);
    private readonly MaxDataPool _lerpPool = new(LatencySamples);

    /// <summary>Ticks by which a client shows other players in the past.</summary>
    public int Lerp { get; set; } = GameCoreConstants.MinLerpTicks;

    /// <summary>Ticks that a message takes from the server to this client.</summary>
    public int LatencyTicks { get; set; }

    /// <summary>Adds the measured travel time of a message, in seconds.</summary>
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
