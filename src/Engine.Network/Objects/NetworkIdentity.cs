using System.Runtime.CompilerServices;
using System.Text;

namespace Engine.Network;

/// <summary>Replicates a scene object from the server to its clients.</summary>
[Reusable]
public sealed partial class NetworkIdentity : Component
{
    /// <summary>Identifies the template if its name is not unique.</summary>
    [Field] private string _templateKey = "";

    /// <summary>For an object that is part of a scene, a number that is the same on all sides; 0 for copies of templates.</summary>
    /// <inheritdoc cref="SceneId"/>
    [Field] public uint SceneId { get; set; }

    private Guid _templateId;

    /// <summary>Identifies the object's template; the same on all sides.</summary>
    public Guid TemplateId
    {
        get
        {
            if (_templateId == Guid.Empty)
                _templateId = IdOf(_templateKey.Length > 0 ? _templateKey : Name);

            return _templateId;
        }
        internal set => _templateId = value;
    }

    /// <summary>The object's number on server and clients; 0 while it is not spawned.</summary>
    public uint NetId { get; internal set; }

    public bool IsServer { get; internal set; }

    public bool IsClient { get; internal set; }

    public bool IsLocalPlayer { get; internal set; }

    /// <summary>On a client, whether it owns the object, so that the server accepts its calls.</summary>
    public bool IsOwned { get; internal set; }

    /// <summary>On the server, the connection of the client that owns the object.</summary>
    public NetworkConnection? Connection { get; internal set; }

    /// <summary>Whether the owner can receive messages about objects.</summary>
    public bool IsConnectionReady => Connection is { IsReady: true };

    /// <summary>On the server, whether the object is over and only fades away. Nobody who has not seen it before receives it any more.</summary>
    public bool IsFading { get; set; }

    /// <summary>On the server, the connections that receive this object.</summary>
    public HashSet<NetworkConnection> Observers { get; } = [];

    /// <summary>False while the object is spawned: if it was destroyed without being unspawned, lists still contain it.</summary>
    protected override bool IsReusable => NetId == 0;

    /// <summary>The identifier of the template with this name or key.</summary>
    public static Guid IdOf(string template)
    {
        // FNV-1a, because security does not matter here and servers need not load a cryptographic library for it.
        var hash = new UInt128(0x6c62272e07bb0142, 0x62b821756295c58d);
        foreach (var letter in Encoding.UTF8.GetBytes(template))
            hash = (hash ^ letter) * new UInt128(0x0000000001000000, 0x000000000000013b);

        return Unsafe.BitCast<UInt128, Guid>(hash);
    }

    /// <summary>Keeps the template's identity in its copies even if they are renamed; a copy that is itself a template gets its own.</summary>
    protected override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        CopyMarkedFields((NetworkIdentity)source, copy);
        _templateId = SceneObject.IsTemplate ? Guid.Empty : ((NetworkIdentity)source).TemplateId;
    }
}
