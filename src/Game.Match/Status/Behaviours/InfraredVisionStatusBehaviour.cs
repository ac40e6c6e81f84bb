/*
 * Stores the carrier's PlayerController and a radius in the status data, then turns infrared
 * vision on and off by replacing the player's minimap modifier.
 */
using Game.Match.Effects;
using Game.Match.Players;

namespace Game.Match.Status;

/// <summary>Shows living beings nearby on the carrier's map.</summary>
public sealed partial class InfraredVisionStatusBehaviour : StatusBehaviour
{
    /// <summary>
    /// Without the attribute the radius is 0, and the status is still created.
    /// </summary>
    public override StatusData CreateStatusData(
        StatusSystem statusSystem, IReadOnlyDictionary<string, float>? attributes, EffectType type, uint? source = null, int? duration = null) =>
        new InfraredVisionStatusData(statusSystem.Controller, attributes.Find(StatusAttributes.InfraredRadius) ?? 0);

    public override void OnApply(StatusData? currentStatusData)
    {
        // The modifier is copied with only the infrared fields changed, so settings that others
        // made in it survive.
        if (currentStatusData is InfraredVisionStatusData { Player: var player } data && player.Exists())
            player.UpdateMinimapModifier(player.MiniMapModifier with { IsInfraredVisionEnabled = true, InfraredRadius = data.Radius });
    }

    public override void OnRemove(StatusData? currentStatusData)
    {
        // Only the flag is reset. The old radius stays in the modifier until the next OnApply
        // overwrites it.
        if (currentStatusData is InfraredVisionStatusData { Player: var player } && player.Exists())
            player.UpdateMinimapModifier(player.MiniMapModifier with { IsInfraredVisionEnabled = false });
    }

    private sealed class InfraredVisionStatusData(PlayerController? player, float radius) : StatusData
    {
        public PlayerController? Player { get; } = player;

        public float Radius { get; } = radius;
    }
}
