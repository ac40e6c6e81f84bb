using Game.Platform.Sound;

namespace Game.Match.Abilities;

/// <summary>Plays a sound of the graph at the player's position.</summary>
public sealed partial class PlaySoundDBNode : SingleExecutionAbilityNode, IPlaysGraphSound
{
    [Field(Alias = "sound")] public int SoundId { get; set; }

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.GetSound(SoundId).Play(abilitySystem.SceneObject);
}

/// <summary>On clients, plays a sound of the player's animal.</summary>
public sealed partial class PlaySoundEventNode : SingleExecutionAbilityNode, IHoldingStep
{
    private uint _soundId;

    HeldThing IHoldingStep.Held => new(this);

    [Field(Alias = "sound")] public SoundType SoundType { get; set; }

    /// <summary>Id with which a later step stops the sound.</summary>
    [Field(Alias = "id")] public OutputDataPort<uint> SoundIdOutput { get; set; } = OutputDataPort<uint>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilitySystem.IsClient)
            return;

        _soundId = abilitySystem.GetSoundEvent(SoundType).Play(abilitySystem.SceneObject);
        abilityInstance.SetData(SoundIdOutput, _soundId);

        // Only a sound whose id is stored can be stopped by a later step. Others end by themselves.
        if (SoundIdOutput != OutputDataPort<uint>.Unwired)
            abilityInstance.Hold(this, isTaken: true);
    }

    void IHoldingStep.GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => SoundsManager.Stop(_soundId);
}

public sealed partial class StopSoundEventNode : SingleExecutionAbilityNode
{
    [Field(Alias = "id")] public InputDataPort<uint> SoundIdInput { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsClient)
            SoundsManager.Stop(abilityInstance.GetData(SoundIdInput));
    }
}

/// <summary>On the server, plays a sound of the player's animal for all clients or only for the player.</summary>
public sealed partial class PlaySoundServerEventNode : SingleExecutionAbilityNode
{
    [Field(Alias = "sound")] public InputDataPort<SoundType> SoundType { get; set; } = new();

    [Field(Alias = "toAll")] public InputDataPort<bool> PlayToAll { get; set; } = new();

    [Field(Alias = "when")] public InputDataPort<bool> ShouldExecute { get; set; } = new(true);

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilitySystem.IsServer || !abilityInstance.GetData(ShouldExecute))
            return;

        var sound = abilityInstance.GetData(SoundType);
        if (abilityInstance.GetData(PlayToAll))
            abilitySystem.RpcPlaySound(sound);
        else if (abilitySystem.IsConnectionReady)
            abilitySystem.TargetRpcPlaySound(abilitySystem.Connection!, sound);
    }
}

/// <summary>Selects the sound of a level; higher levels get the last one.</summary>
public sealed partial class SoundServerSelectorNode : SingleExecutionAbilityNode
{
    [Field(Alias = "index")] public InputDataPort<int> IndexPort { get; set; } = new();

    [Field(Alias = "sound")] public OutputDataPort<SoundType> SoundEventPort { get; set; } = OutputDataPort<SoundType>.Unwired;

    [Field(Alias = "sounds")] public List<SoundType> SoundTypes { get; set; } = [];

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => abilityInstance.SetData(
        SoundEventPort, SoundTypes.Count == 0 ? SoundType.None : SoundTypes[Math.Clamp(abilityInstance.GetData(IndexPort), 0, SoundTypes.Count - 1)]);
}

/// <summary>Sets a sound parameter on an object.</summary>
public sealed partial class SetAudioRtpcNode : SingleExecutionAbilityNode
{
    [Dependency] private partial AudioSystem Audio { get; }

    [Field(Alias = "parameter")] public string RtpcName { get; set; } = "";

    [Field] public float Value { get; set; }

    [Field(Alias = "on")] public InputDataPort<SceneObject> On { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilityInstance.GetData(On) is var on && on.Exists())
            Audio.SetParameter(RtpcName, Value, on);
    }
}

/// <summary>On clients, plays the sound of an item.</summary>
public sealed partial class PlayItemSoundNode : SingleExecutionAbilityNode
{
    [Field(Alias = "sound")] public SoundType SoundType { get; set; }

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsClient)
            SoundsManager.Play(SoundType, abilitySystem.SceneObject);
    }
}
