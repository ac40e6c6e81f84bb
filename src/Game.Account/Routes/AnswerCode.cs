using Google.Protobuf;

namespace Game.Account.Routes;

/// <summary>The field that tells in most answers how the request went.</summary>
internal static class AnswerCode
{
    private const string Field = "code";

    public static string Of(IMessage answer) => answer.Descriptor.FindFieldByName(Field)?.Accessor.GetValue(answer) as string ?? "";

    public static void Set(IMessage answer, string code) => answer.Descriptor.FindFieldByName(Field)?.Accessor.SetValue(answer, code);
}
