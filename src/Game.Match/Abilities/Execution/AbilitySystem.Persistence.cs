using System.Globalization;
using Engine.Network;

namespace Game.Match.Abilities;

/// <remarks>What runs of a graph leave behind for later ones, as long as the player's object lives.</remarks>
public sealed partial class AbilitySystem
{
    private readonly Dictionary<int, Dictionary<string, object?>> _persistentData = [];

    public bool TryGetPersistentData(int abilityId, string key, out object? value)
    {
        value = null;
        return _persistentData.TryGetValue(abilityId, out var values) && values.TryGetValue(key, out value);
    }

    public bool TryRemovePersistentData(int abilityId, string key) => _persistentData.TryGetValue(abilityId, out var values) && values.Remove(key);

    /// <summary>Writes a value for this program only.</summary>
    public void WritePersistentData(int abilityId, string key, object? value) =>
        Write(abilityId, key, value, "[Write] Could not find persistent data for abilityGraph {0}");

    /// <summary>Writes a boolean that clients know of: the player's own at once, the others from the server.</summary>
    public void WritePersistentDataBool(int abilityId, string key, bool value)
    {
        var isMainPlayer = Controller.Exists() && Controller.NetId == MainPlayerID;
        if (_persistentData.ContainsKey(abilityId) && !isMainPlayer && !IsServer)
            return;

        if (Write(abilityId, key, value, "Could not find persistent data for abilityGraph {0}") && !isMainPlayer)
            RpcWritePersistentDataBool(abilityId, key, value);
    }

    [ClientCall] public partial void RpcWritePersistentDataBool(int abilityId, string key, bool value);

    private void OnRpcWritePersistentDataBool(int abilityId, string key, bool value) =>
        Write(abilityId, key, value, "[Write in Client] Could not find persistent data for abilityGraph {0}");

    private bool Write(int abilityId, string key, object? value, string error)
    {
        if (_persistentData.TryGetValue(abilityId, out var values))
        {
            values[key] = value;
            return true;
        }

        Log.Error(string.Format(CultureInfo.InvariantCulture, error, abilityId));
        return false;
    }
}
