using Game.Match.Arena;
using Game.Match.Movement;

namespace Game.Match.Items;

/// <summary>Lets its wearer walk on water for a while, faster than on land.</summary>
[ItemAttr(Seconds)]
public sealed partial class ItemWalkOnWaterController : BaseItemController, IWalkOnWater, IBiomeObserver
{
    private const string Seconds = "walk_on_water";
    private const float SpeedBonus = 2.5f;

    private SpeedShare _speed;

    public float WalkOnWaterSeconds => Get(Seconds);

    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome)
    {
        if (IsServer)
            _speed.Set(GetComponent<MovementController>()!, newBiome.IsWater() ? SpeedBonus : 0);
    }

    protected override void StartCallback() => GetComponent<BiomeController>()?.RefreshBiomeObservers();
}
