namespace Game.Match.Hosting;

/// <summary>Names what a cluster call asks for: a kind of server, its service and the method.</summary>
public readonly record struct Route(string SvType, string Service, string Method)
{
    public Route(string service, string method)
        : this("", service, method)
    {
    }

    public static Route FromString(string text) => text.Split('.') switch
    {
        [var service, var method] => new Route(service, method),
        [var svType, var service, var method] => new Route(svType, service, method),
        _ => throw new FormatException($"invalid route: {text}"),
    };

    public override string ToString() => SvType.Length == 0 ? $"{Service}.{Method}" : $"{SvType}.{Service}.{Method}";
}
