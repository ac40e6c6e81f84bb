using System.Numerics;
using Game.Match.Flow;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;

namespace Game.Match.Weapons;

/// <summary>Puts the player into a barrel. Has no effect for a player in a barrel.</summary>
[Consumes(SkillSubCategory.Barrel)]
public sealed partial class BarrelGameInputSystem : ConsumableGameInputSystem
{
    [Dependency] private static partial GameCore Core { get; }

    /// <summary>On the server, hides a player in a new barrel; false when the player is in one already.</summary>
    public static bool PlacePlayerInsideBarrel(SceneObject player)
    {
        if (PlayerAlreadyHasBarrel(player))
            return false;

        var barrel = Core.SceneObjectFactory.Instantiate<BarrelController>(player.Transform.Position, Quaternion.Identity);
        barrel.Setup(player);
        ServerSpawnController.SpawnObject(barrel.SceneObject);
        return true;
    }

    protected override bool Use(SkillProfile skill) => PlacePlayerInsideBarrel(PlayerObject);

    private static bool PlayerAlreadyHasBarrel(SceneObject player) => player.GetComponent<VisibilityController>() is { } visibility && visibility.HasType(VisibilityType.Barrel);
}
