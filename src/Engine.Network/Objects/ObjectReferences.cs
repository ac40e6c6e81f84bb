/*
 * Writing reduces a scene object or component to its NetworkIdentity and sends the NetId; reading
 * looks that number up in the session and goes back from the identity to the wanted object or
 * component.
 */
namespace Engine.Network;

/// <summary>Serialises references to networked objects as their ids, 0 for null.</summary>
public static partial class ObjectReferences
{
    [Dependency] private static partial NetworkSession Session { get; }

    /// <summary>
    /// An object without a NetworkIdentity is also written as 0.
    /// </summary>
    public static void WriteObject(this NetworkWriter writer, SceneObject? value) =>
        writer.WriteObject(value.Exists() ? value.GetComponent<NetworkIdentity>() : null);

    /// <summary>
    /// The argument's static type is NetworkIdentity, which selects the overload below instead of
    /// recursing.
    /// </summary>
    public static void WriteObject(this NetworkWriter writer, Component? value) =>
        writer.WriteObject(value.Exists() ? value.GetComponent<NetworkIdentity>() : null);

    /// <summary>
    /// An object that is not spawned arrives as null too, because its NetId is 0.
    /// </summary>
    public static void WriteObject(this NetworkWriter writer, NetworkIdentity? value) =>
        writer.WritePackedUInt32(value.Exists() ? value.NetId : 0);

    public static NetworkIdentity? ReadIdentity(this NetworkReader reader) =>
        Session.Find(reader.ReadPackedUInt32());

    public static SceneObject? ReadSceneObject(this NetworkReader reader) =>
        reader.ReadIdentity() is { } identity ? identity.SceneObject : null;

    /// <summary>Reads a reference and returns the object's first component of the type.</summary>
    public static T? ReadComponent<T>(this NetworkReader reader) where T : Component =>
        reader.ReadIdentity() is { } identity ? identity.GetComponent<T>() : null;
}
