/*
 * Turns a prestige title into a handicap by way of the config, and hands it to the player object's
 * prestige controller.
 */
using Game.Account.Prestige;
using Game.Match.Players;
using Game.Platform.Objects;
using Protos;

namespace Game.Match.Items;

/// <summary>Gives players the handicap of their prestige title.</summary>
public sealed class GameplayPrestigeFactory(MetagamePrestigeConfig prestigeConfig)
{
    public MetagamePrestigeConfig GetPrestigeConfig() => prestigeConfig;

    /// <summary>
    /// Reuses a controller that the object already has, so another call sets up the same one again.
    /// </summary>
    public void Inject(PrestigeTitle prestigeTitle, SceneObject playerObject) =>
        playerObject.GetOrAddComponent<PrestigeController>().Setup(prestigeConfig.GetHandicapForTitle(prestigeTitle));
}
