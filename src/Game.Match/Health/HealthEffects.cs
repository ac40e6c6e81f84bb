using Game.Match.Effects;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;
using Game.Platform.Objects;

namespace Game.Match.Health;

/// <summary>Shows on clients the events that changed health points do not reveal, such as a death or a rescue.</summary>
internal static class HealthEffects
{
    public static void ShowDeath(SceneObject victim, int points)
    {
        if (victim.GetComponent<PlayerRendererController>() is { } shown)
            shown.ShowFragPoints(points);
    }

    public static void ShowRespawn(SceneObject player)
    {
        if (player.GetComponent<PlayerRendererController>() is { } shown)
            shown.ShowRespawn();

        player.GetComponent<StatusSystem>()?.ShowEffectsAgain();
    }

    public static void ShowMaxHealthChange(SceneObject player, ChangeHealthOrigin origin)
    {
        if (origin == ChangeHealthOrigin.SharpScytheReduction)
            Start(player, EffectType.SharpScytheHit);
    }

    /// <summary>Shows that a med-kit saved the player from the last hit.</summary>
    public static void ShowSaved(SceneObject player)
    {
        Start(player, EffectType.UseKitBeforeDie);
        foreach (var observer in player.Each<IHealth>())
            observer.OnHealed(ChangeHealthOrigin.HealUseKitBeforeDie);
    }

    private static void Start(SceneObject player, EffectType effect)
    {
        foreach (var shown in player.Each<IEffect>())
            shown.StartEffect(effect, 0);
    }
}
