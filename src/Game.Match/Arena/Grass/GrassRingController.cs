using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Arena;

/// <summary>
/// Shows the player on this client how far they and their minions see
/// among tall plants, and makes the plants within that range transparent.
/// </summary>
[Shows<PlayerRendererController>]
public sealed partial class GrassRingController : GameBehaviour, IGameUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }

    /// <summary>How long the ring stays after the player leaves a bush, in ticks. It avoids flicker while walking along the edge.</summary>
    private const int TicksAfterExit = 20;

    private PlayerController _player = null!;
    private VisibilityController _visibility = null!;
    private BiomeController _biome = null!;
    private GrassRingRenderer? _ring;
    private int _lastTickInside = int.MinValue / 2;

    /// <summary>Type of vision to show even outside of bushes. Set by specials that let the player look into all bushes.</summary>
    public VisibilityType AlwaysShown { get; set; }

    private bool IsOwn => MainPlayer.Behaviour is var own && own.Exists() && (own == _player || own.NetId == _player.ParentNetId);

    public void UpdateLoop()
    {
        var isInside = _biome.CurrentBiome.IsBush();
        if (isInside)
            _lastTickInside = Tick;

        var type = AlwaysShown == VisibilityType.None ? VisibilityType.Grass : AlwaysShown;
        var isShown = IsOwn && (AlwaysShown != VisibilityType.None || Tick <= _lastTickInside + TicksAfterExit);
        // Outside of bushes the current radius for grass is 0, so the raw one is used.
        var radius = !isShown ? 0 : AlwaysShown == VisibilityType.Grass ? _visibility.GetRawVisibilityRadius(type) : _visibility.GetCurrentVisibilityRadius(type);
        if (GetComponentInChildren<FoliageWalker>() is { } walker)
            walker.Sight = radius;

        if (!isShown && !_ring.Exists())
            return;

        if (!_ring.Exists())
        {
            _ring = Core.SceneObjectFactory.Instantiate<GrassRingRenderer>();
            _ring.Transform.SetParent(SceneObject.FindDrawnPlace(), keepWorldPose: false);
        }

        _ring.Show(radius, GetRoundness(radius));
    }

    /// <summary>Returns how far a special's vision has opened, from 0 to 1. The vision into grass is always fully open.</summary>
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
