using Engine.Network;
using Game.Match.Arena;
using Game.Match.Simulation;

namespace Game.Match.Items;

/// <summary>Lets its wearer dive until their air runs out. The air recovers on land.</summary>
[ItemAttr(Seconds)]
public sealed partial class ItemWalkUnderWaterController : BaseItemController, IWalkUnderWater, ILake, IGameFixedUpdateObserver
{
    private const string Seconds = "walk_under_water";
    private const float BreathPerTick = 0.75f;

    /// <summary>Ticks after a swim until the air begins to recover.</summary>
    private const int TicksToRest = 22;

    /// <summary>Ticks between two reports of the air to clients.</summary>
    private const int TicksBetweenReports = 10;

    private float _usedTicks;
    private int _restEnd;
    private bool _isUnderWater;

    public float WalkUnderWaterSeconds => Enabled ? MathF.Max(0, MostTicks - _usedTicks) / GameConstants.TicksPerSecond : 0;

    public bool IgnoreUnderWater { get; private set; }

    /// <summary>The used air in ticks. Other players' clients may not have seen the dives that used it.</summary>
    [Sync] private partial short ReportedTicks { get; set; }

    private float MostTicks => Get(Seconds) * GameConstants.TicksPerSecond;

    /// <summary>Keeps the wearer at the surface, or allows diving again.</summary>
    public void IgnoreUnderWaterItem(bool ignore) => IgnoreUnderWater = ignore;

    public void StartSwimming()
    {
    }

    public void StopSwimming()
    {
        if (!IgnoreUnderWater)
            (_isUnderWater, _restEnd) = (false, Tick + TicksToRest);
    }

    public void StartUnderWater() => _isUnderWater |= !IgnoreUnderWater;

    public void StopUnderWater(bool isGoingToGround)
    {
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer && !IsLocalPlayer)
        {
            _usedTicks = ReportedTicks;
            return;
        }

        if (!IgnoreUnderWater && Tick >= _restEnd)
            _usedTicks = Math.Clamp(_usedTicks + (_isUnderWater ? 1 : -BreathPerTick), 0, MostTicks);

        if (IsServer && Tick % TicksBetweenReports == 0)
            ReportedTicks = (short)MathF.Ceiling(_usedTicks);
    }

    /// <summary>Reads the air that was used before the player lost the connection and came back.</summary>
    protected override void OnLateState() => _usedTicks = ReportedTicks;
}
