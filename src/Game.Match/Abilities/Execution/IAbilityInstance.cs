using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Abilities;

/// <summary>One run of an ability graph, as its nodes see it.</summary>
public interface IAbilityInstance
{
    AbilitySystem AbilitySystemObject { get; }

    /// <summary>What started the run, or steered it last; none when no player did.</summary>
    AbilityInput? GameInput { get; }

    int Tick { get; }

    /// <summary>The shot that the run stands for; -1 for none.</summary>
    int ProjectileId { get; }

    /// <summary>The run is to end early; never true for a graph that cannot be cancelled.</summary>
    bool ShouldCancel();

    bool WasCancelledByInput();

    void CancelAbility();

    void StopCancelAbility();

    bool TryGetData<T>(NetworkDataType dataType, out T value);

    T? GetData<T>(NetworkDataType dataType);

    T? GetData<T>(int nodeId);

    T? GetData<T>(InputDataPort<T> port);

    T? GetDataByReference<T>(int reference);

    void SetData<T>(OutputDataPort<T> port, T? value);

    /// <summary>The numbers of the skill that runs; none when no skill did it.</summary>
    NetworkData? Data { get; }

    /// <summary>0 for an attribute that the run lacks.</summary>
    float GetAttributeData(string key);

    IReadOnlyDictionary<string, float>? GetAllAttributesData();

    /// <summary>Changes the data of the skill itself, not of a copy.</summary>
    void SetNetworkData<T>(T value, NetworkDataType dataType);

    SoundEvent GetSound(int soundId);

    int GetGraphId();

    /// <summary>Tells a step of this run from those of the player's other runs, on all sides in the same way.</summary>
    int GetStepId(AbilityNodeBase step);

    object? GetTriggerData(string key);

    IReadOnlyDictionary<string, object>? GetAllTriggerData();

    /// <summary>What runs of this graph left behind for later ones.</summary>
    bool TryGetPersistentData(string key, out object? value);

    bool TryGetPersistentData(int graphId, string key, out object? value);

    bool TryRemovePersistentData(string key);

    void WritePersistentData(string key, object? value);

    /// <summary>Writes a boolean that the server shares with the clients.</summary>
    void WritePersistentDataBool(string keyString, bool value);

    bool ShouldNotifyCancelOnServer();

    /// <summary>Notes that a step takes something from the player, or gives it back.</summary>
    internal void Hold(IHoldingStep step, bool isTaken);
}
