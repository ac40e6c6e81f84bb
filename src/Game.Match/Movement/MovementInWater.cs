using Game.Match.Arena;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <summary>Tracks whether a character swims or dives. Most attacks do not reach a diving character.</summary>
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

    /// <summary>Lets the character keep its speed on the ground in water, or ends this.</summary>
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

    /// <summary>Ends the dive of a character that was knocked down. The knock-down has set its layer already.</summary>
    public void Fall() => IsUnderWater = false;

    private IEnumerator<Wait> ReturnToPlayerLayerLater()
    {
        yield return Wait.Seconds(SecondsToSurface);
        // The character may have dived again or died meanwhile.
        if (!IsUnderWater && character.SceneObject.Layer == LayerNames.Find("PlayerUnderWater"))
            ReturnToPlayerLayer();
    }

    private void ReturnToPlayerLayer() => character.SceneObject.Layer = LayerNames.Find("Player");
}
