using Game.Match.Abilities;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>Skills whose cooldown begins when their effect on the owner ends.</summary>
public static class DynamicCooldown
{
    extension(GameInventoryController inventory)
    {
        /// <summary>Whether the skill's cooldown begins only when its effect ends.</summary>
        public static bool IsDynamicCooldownSkill(SkillProfile skillProfile) =>
            skillProfile.SkillData.Get<bool>(NetworkDataType.IsDynamic)
            || skillProfile.SubCategory is SkillSubCategory.Invisibility or SkillSubCategory.Immunity or SkillSubCategory.WideRange or SkillSubCategory.SlideSpecial
                or SkillSubCategory.QuickImmunity or SkillSubCategory.LowFlight or SkillSubCategory.AirPull or SkillSubCategory.Howl
                or SkillSubCategory.Mesmerize or SkillSubCategory.ChargedHorn;

        /// <summary>The cooldown in ticks of a special that can end early. It is shorter if less of the special was used.</summary>
        /// <param name="shortest">Cooldown in seconds when nothing was used.</param>
        /// <param name="longest">Cooldown in seconds when all was used.</param>
        /// <param name="used">The share that was used, from 0 to 1.</param>
        public static int GetTicksByUse(float shortest, float longest, float used) =>
            (int)MathF.Round(float.Lerp(shortest, longest, Math.Clamp(used, 0, 1)) * GameConstants.TicksPerSecond);

        /// <summary>Sets the tick at which a skill is ready again. The server also notifies the clients that show its button.</summary>
        public void SetReady(InventorySlotType slot, int tick)
        {
            inventory.SetTick(slot, tick);
            if (!inventory.IsServer || GameCore.IsClient)
                return;

            foreach (var viewer in PlayerSpectatorController.FindViewers(inventory))
                inventory.TargetRpcSetTick(viewer, slot, tick);
        }

        /// <inheritdoc cref="SetReady"/>
        public void SetSpecialReady(int tick) => inventory.SetReady(InventorySlotType.Special, tick);

        /// <summary>Starts the cooldown at the end of a special. The owner's latency is added, so that the client sees the full cooldown.</summary>
        public void SetSpecialReadyAfter(int ticks) =>
            inventory.SetSpecialReady(GameCore.Tick + ticks + (inventory.GetComponent<PlayerLatencyController>() is { } latency ? latency.TicksLatency : 0));

        /// <summary>Whether the skill's effect on its owner still lasts.</summary>
        public bool IsDynamicSkillInUse(SkillProfile skillProfile)
        {
            if (!GameInventoryController.IsDynamicCooldownSkill(skillProfile))
                return false;

            if (skillProfile.HasAbilityGraph)
                return inventory.GetComponent<AbilitySystem>() is { } abilities && abilities.IsActive(skillProfile.AbilityGraphId);

            return inventory.GetComponent<IDynamicSkill>() is { } special && special.InUse();
        }
    }
}
