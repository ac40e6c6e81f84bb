/*
 * Keeps x-ray, label and footprints in step with where the player is. The building callbacks
 * switch the renderer as he goes in and out. Biome changes and lock releases end in ShowFootSteps,
 * which decides from the biome and the barrel state.
 */
using Game.Match.Arena;
using Game.Match.Visibility;

namespace Game.Match.Players;

/// <remarks>What the player stands on, and under.</remarks>
public sealed partial class PlayerRendererController : IBuilding, IBiomeObserver
{
    public void OnEnterBuilding()
    {
        // The flag is set before the renderer check, so it holds even while nothing is drawn.
        IsInsideBuilding = true;
        if (!Renderer.Exists())
            return;

        Renderer.SetXRay(_visibility.Exists() && _visibility.HasType(VisibilityType.EcholocationSpecial));
        Renderer.Label.SetPlayerUIVisible(false);
    }

    public void OnExitBuilding()
    {
        IsInsideBuilding = false;
        if (!Renderer.Exists())
            return;

        Renderer.SetXRay(true);
        Renderer.Label.SetPlayerUIVisible(true);
    }

    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome) => ShowFootSteps(newBiome);

    private void RefreshFootSteps() => ShowFootSteps(Core.BiomeManager.GetBiome(Transform.Position).Type);

    /// <summary>Snow keeps prints, but a barrel leaves none.</summary>
    private void ShowFootSteps(BiomeType biome)
    {
        if (Character.Exists() && Character.Particles.Exists())
            Character.Particles.ShowFootSteps(biome == BiomeType.Snow && !(_visibility.Exists() && _visibility.HasType(VisibilityType.Barrel)));
    }

    /// <summary>Who flies or cannot be seen leaves no prints.</summary>
    private void LockFootSteps(bool isLocked)
    {
        if (!Character.Exists() || !Character.Particles.Exists())
            return;

        // Prints are hidden before the lock goes on. On release the biome is read afresh, since it
        // may have changed meanwhile.
        if (isLocked)
            Character.Particles.ShowFootSteps(false);

        Character.Particles.AreFootStepsLocked = isLocked;
        if (!isLocked)
            RefreshFootSteps();
    }
}
