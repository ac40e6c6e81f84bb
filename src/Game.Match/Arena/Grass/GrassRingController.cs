using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Arena;

/// <summary>Shows the player of this program how far he and his creatures see among tall plants, and lets him look through them as far.</summary>
[Shows<PlayerRendererController>]
public sealed partial class GrassRingController : GameBehaviour, IGameUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }

    /// <summary>Who leaves a bush keeps the ring for a moment, as he may walk along its rim.</summary>
    private const int TicksAfterExit = 20;

    private PlayerController _player = null!;
    private VisibilityController _visibility = null!;
    private BiomeController _biome = null!;
    private GrassRingRenderer? _ring;
    private int _lastTickInside = int.MinValue / 2;

    /// <summary>The kind of sight that lasts outside of bushes too; a special sets it for as long as it looks into all of them.</summary>
    public VisibilityType AlwaysShown { get; set; }

    private bool IsOwn => MainPlayer.Behaviour is var own && own.Exists() && (own == _player || own.NetId == _player.ParentNetId);

    public void UpdateLoop()
    {
        var isInside = _biome.CurrentBiome.IsBush();
        if (isInside)
            _lastTickInside = Tick;

        var type = AlwaysShown == VisibilityType.None ? VisibilityType.Grass : AlwaysShown;
        var isShown = IsOwn && (AlwaysShown != VisibilityType.None || Tick <= _lastTickInside + TicksAfterExit);
        // Outside of bushes, the present sight into them is closed.
        var radius = !isShown ? 0 : AlwaysShown == VisibilityType.Grass ? _visibility.GetRawVisibilityRadius(type) : _visibility.GetCurrentVisibilityRadius(type);
        if (GetComponentInChildren<FoliageWalker>() is { } walker)
            walker.Sight = radius;

        if (!isShown && !_ring.Exists())
            return;

        if (!_ring.Exists())
        {
            _ring = Core.SceneObjectFactory.Instantiate<GrassRingRenderer>();
            _ring.Transform.SetParent(Transform, keepWorldPose: false);
        }

        _ring.Show(radius, GetRoundness(radius));
    }

    /// <summary>How much of a sight that a special lends is open; that of a lookout always is.</summary>
    private float GetRoundness(float radius) => AlwaysShown switch
    {
        VisibilityType.None => 0,
        VisibilityType.Grass => 1,
        _ => Math.Clamp((radius - _visibility.GetRawVisibilityRadius(VisibilityType.Grass)) / _visibility.GetRawVisibilityRadius(AlwaysShown), 0, 1),
    };

    protected override void AwakeCallback()
    {
        _player = GetComponent<PlayerController>()!;
        _visibility = GetComponent<VisibilityController>()!;
        _biome = GetComponent<BiomeController>()!;
    }
}
