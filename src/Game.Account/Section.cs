using Google.Protobuf;

namespace Game.Account;

/// <summary>One feature's part of an account.</summary>
public interface ISection
{
    /// <summary>The name of its message, under which a server keeps it.</summary>
    string Name { get; }

    /// <summary>Somebody looks at the data.</summary>
    event Action? Reading;

    /// <summary>The data is different now; after a change of several sections each tells once.</summary>
    event Action? Changed;

    IMessage Message { get; }
    void Read(ByteString bytes);
    internal ISection CopyTo(PlayerAccount account);
    internal void Tell();
}

/// <summary>One feature's part of an account: a message, and whoever follows it.</summary>
/// <remarks>Rules change the message itself and then call <see cref="Touch"/>.</remarks>
public sealed class Section<T> : ISection where T : class, IMessage<T>, new()
{
    private readonly PlayerAccount _account;
    private T _data = new();

    internal Section(PlayerAccount account) => _account = account;

    public event Action? Reading;
    public event Action? Changed;

    public string Name => _data.Descriptor.Name;

    public T Data
    {
        get
        {
            Reading?.Invoke();
            return _data;
        }
    }

    IMessage ISection.Message => _data;

    /// <summary>Takes over what the server says; nothing counts as an empty message.</summary>
    public void Replace(T? data)
    {
        _data = data ?? new T();
        Touch();
    }

    /// <summary>Tells that something in the data is different now.</summary>
    public void Touch() => _account.Note(this);

    void ISection.Read(ByteString bytes) => _data = new MessageParser<T>(static () => new T()).ParseFrom(bytes);
    ISection ISection.CopyTo(PlayerAccount account) => new Section<T>(account) { _data = _data.Clone() };
    void ISection.Tell() => Changed?.Invoke();

    public override string ToString() => _data.ToString()!;
}
