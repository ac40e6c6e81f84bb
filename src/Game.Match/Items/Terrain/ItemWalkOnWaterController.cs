using Engine.Network;
using Game.Match.Arena;
using Game.Match.Movement;

namespace Game.Match.Items;

/// <summary>Lets its wearer walk on water for a while, faster than on land.</summary>
[ItemAttr(Seconds)]
public sealed partial class ItemWalkOnWaterController : BaseItemController, IWalkOnWater, ILake, IBiomeObserver
{
    private const string Seconds = "walk_on_water";
    private const float SpeedBonus = 2.5f;

    private SpeedShare _speed;

    /// <summary>Whether the wearer's own client waits for the server to end the walk, as it may have come back in the middle. Otherwise it counts the time itself.</summary>
    private bool _followsServer;

    /// <summary>Whether the wearer swims. Clients that meet the wearer in the water do not know how long the walk has lasted.</summary>
    [Sync] private partial bool IsSwimming { get; set; }

    public float WalkOnWaterSeconds => IsSwimming && (!IsLocalPlayer || _followsServer) ? 0 : Get(Seconds);

    public void StartSwimming() => NoteSwimming(true);

    public void StopSwimming() => NoteSwimming(false);

    public void StartUnderWater()
    {
    }

    public void StopUnderWater(bool isGoingToGround)
    {
    }

    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome)
    {
        if (IsServer)
            _speed.Set(GetComponent<MovementController>()!, newBiome.IsWater() ? SpeedBonus : 0);
    }

    protected override void StartCallback() => GetComponent<BiomeController>()?.RefreshBiomeObservers();

    protected override void OnLateState() => _followsServer = true;

    private void NoteSwimming(bool isSwimming)
    {
        _followsServer = false;
        if (IsServer)
            IsSwimming = isSwimming;
    }
}
