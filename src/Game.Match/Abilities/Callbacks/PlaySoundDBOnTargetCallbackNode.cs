namespace Game.Match.Abilities;

/// <summary>On clients, plays a sound of the graph on each target.</summary>
public sealed partial class PlaySoundDBOnTargetCallbackNode : DamageDealtCallbackNode, IPlaysGraphSound
{
    [Field(Alias = "sound")] public int SoundId { get; set; }

    public override void OnDamageDealt(IAbilityInstance origin, AffectedTarget target)
    {
        if (origin.AbilitySystemObject.IsClient && target.SceneObject.Exists())
            origin.GetSound(SoundId).Play(target.SceneObject);
    }
}
