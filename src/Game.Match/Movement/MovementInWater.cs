using Game.Match.Arena;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <summary>Whether a character swims or dives; who dives is out of reach of most.</summary>
[Reusable]
internal sealed partial class MovementInWater(MovementController character)
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial LayerNames LayerNames { get; }

    private const float SecondsToSurface = 0.3f;

    private bool _ignoresSwimming;

    public bool IsSwimming { get; private set; }

    public bool IsUnderWater { get; private set; }

    public void StartSwimming()
    {
        if (_ignoresSwimming)
            return;

        IsSwimming = true;
        character.ResetSpeed(0);
    }

    public void StopSwimming()
    {
        IsSwimming = false;
        character.ResetSpeed(0);
    }

    /// <summary>Lets the character keep its speed in water, or ends that.</summary>
    public void IgnoreSwimming(bool ignore)
    {
        _ignoresSwimming = ignore;
        if (ignore && IsSwimming)
            StopSwimming();
        else if (!ignore && Core.BiomeManager.GetBiome(character.Transform.Position).Type.IsWater())
            StartSwimming();
    }

    public void Dive()
    {
        IsUnderWater = true;
        character.SceneObject.Layer = LayerNames.Find("PlayerUnderWater");
    }

    public void Surface()
    {
        IsUnderWater = false;
        if (character.IsServer)
            character.StartRoutine(ReturnToPlayerLayerLater());
        else
            ReturnToPlayerLayer();
    }

    /// <summary>Ends the dive of who was knocked down, whose layer is another one now.</summary>
    public void Fall() => IsUnderWater = false;

    private IEnumerator<Wait> ReturnToPlayerLayerLater()
    {
        yield return Wait.Seconds(SecondsToSurface);
        // It may have dived again meanwhile, or died.
        if (!IsUnderWater && character.SceneObject.Layer == LayerNames.Find("PlayerUnderWater"))
            ReturnToPlayerLayer();
    }

    private void ReturnToPlayerLayer() => character.SceneObject.Layer = LayerNames.Find("Player");
}
