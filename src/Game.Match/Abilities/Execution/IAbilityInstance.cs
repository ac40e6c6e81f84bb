using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Abilities;

/// <summary>One run of an ability graph, as its nodes see it.</summary>
public interface IAbilityInstance
{
    AbilitySystem AbilitySystemObject { get; }

    /// <summary>The input that started the run or steered it last; none if no player did.</summary>
    AbilityInput? GameInput { get; }

    int Tick { get; }

    /// <summary>Id of the shot that this run represents; -1 for none.</summary>
    int ProjectileId { get; }

    /// <summary>True if the run was asked to end early. Always false for a graph that cannot be cancelled.</summary>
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

    /// <summary>The data of the running skill; none if no skill started the run.</summary>
    NetworkData? Data { get; }

    /// <summary>Returns an item attribute of the run; 0 if the run lacks it.</summary>
    float GetAttributeData(string key);

    IReadOnlyDictionary<string, float>? GetAllAttributesData();

    /// <summary>Changes the run's skill data.</summary>
    void SetNetworkData<T>(T value, NetworkDataType dataType);

    SoundEvent GetSound(int soundId);

    int GetGraphId();

    /// <summary>Returns an id that distinguishes a step from those of the player's other runs, equal on server and clients.</summary>
    int GetStepId(AbilityNodeBase step);

    object? GetTriggerData(string key);

    IReadOnlyDictionary<string, object>? GetAllTriggerData();

    /// <summary>Reads a value that an earlier run of this graph stored.</summary>
    bool TryGetPersistentData(string key, out object? value);

    bool TryGetPersistentData(int graphId, string key, out object? value);

    bool TryRemovePersistentData(string key);

    void WritePersistentData(string key, object? value);

    /// <summary>Writes a boolean that the server sends to the clients.</summary>
    void WritePersistentDataBool(string keyString, bool value);

    bool ShouldNotifyCancelOnServer();

    /// <summary>Records that a step makes a temporary change to the player, or restores it.</summary>
    internal void Hold(IHoldingStep step, bool isTaken);
}
