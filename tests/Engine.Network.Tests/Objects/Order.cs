using System.Numerics;

namespace Engine.Network.Tests.Objects;

/// <summary>A message with all kinds of fields that can be damaged.</summary>
[Wire]
public partial record struct Order(string? Word, int[]? Numbers, byte[] Block, Vector2 Place, RemoteCallKind Kind)
{
    [Wire(Limit = 8)] public string[] Names = [];
    [Wire(WireForm.CountOnly)] public Bite[]? Bites;
    [Wire(WireForm.Byte)] public RemoteCallKind Narrow;
    [Wire(WireForm.Fixed)] public int Wide;
    [Wire(WireForm.None)] public object? Cache;
}
