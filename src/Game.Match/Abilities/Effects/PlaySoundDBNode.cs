namespace Game.Match.Abilities;

/// <summary>Plays a sound of the graph where the player is.</summary>
public sealed partial class PlaySoundDBNode : SingleExecutionAbilityNode
{
    [Field(Alias = "sound")] public int SoundId { get; set; }

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.GetSound(SoundId).Play(abilitySystem.SceneObject);
}
