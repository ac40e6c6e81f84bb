using System.Runtime.CompilerServices;
using System.Text;

namespace Engine.Network;

/// <summary>Replicates a scene object from the server to its clients.</summary>
[Reusable]
public sealed partial class NetworkIdentity : Component
{
    /// <summary>Tells templates apart where their names do not.</summary>
    [Field] private string _templateKey = "";

    /// <summary>The same number on all sides for an object that a scene brings along; 0 for objects made from templates.</summary>
    /// <inheritdoc cref="SceneId"/>
    [Field] public uint SceneId { get; set; }

    private Guid _templateId;

    /// <summary>Names the template that the object is made from, the same on all sides.</summary>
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

    /// <summary>The number that all sides know the object by; 0 while it is not spawned.</summary>
    public uint NetId { get; internal set; }

    public bool IsServer { get; internal set; }

    public bool IsClient { get; internal set; }

    public bool IsLocalPlayer { get; internal set; }

    /// <summary>True where calls to the server are accepted from: on the client that owns the object.</summary>
    public bool IsOwned { get; internal set; }

    /// <summary>On the server, the connection of the client that owns the object.</summary>
    public NetworkConnection? Connection { get; internal set; }

    /// <summary>The owner can receive messages about objects.</summary>
    public bool IsConnectionReady => Connection is { IsReady: true };

    /// <summary>On the server, the connections that hear of this object.</summary>
    public HashSet<NetworkConnection> Observers { get; } = [];

    /// <summary>What was destroyed without a word is still on somebody's list.</summary>
    protected override bool IsReusable => NetId == 0;

    /// <summary>The identifier of the template with this name or key.</summary>
    public static Guid IdOf(string template)
    {
        // FNV-1a: nothing here is secret, and a server does without a library for what is.
        var hash = new UInt128(0x6c62272e07bb0142, 0x62b821756295c58d);
        foreach (var letter in Encoding.UTF8.GetBytes(template))
            hash = (hash ^ letter) * new UInt128(0x0000000001000000, 0x000000000000013b);

        return Unsafe.BitCast<UInt128, Guid>(hash);
    }

    /// <summary>Copies may get other names and still come from the same template, unless they are templates themselves.</summary>
    protected override void CopyFields(EngineObject source, CopyContext copy)
    {
        base.CopyFields(source, copy);
        CopyMarkedFields((NetworkIdentity)source, copy);
        _templateId = SceneObject.IsTemplate ? Guid.Empty : ((NetworkIdentity)source).TemplateId;
    }
}
