using System.Net;
using System.Security.Cryptography;
using System.Text;
using Orvane.Core;
using Zell.Clankers.Services;
using Zell.Engine;

namespace Zell.Clankers.Tests.Services;

public sealed class SignedCallTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly HttpListener server = WebServer.Open();
    private readonly string address;

    public SignedCallTests() => address = $"{server.Prefixes.Single()}servers/17/";

    public void Dispose()
    {
        runtime.Dispose();
        server.Close();
    }

    [Fact]
    public void ACallIsSignedAndAnswered()
    {
        JsonRpcApiFactory.Init(address, "secret");
        var init = JsonRpcApiFactory.Create<ClankersMatchSecureApi>().InitMatch(new() { P = [new() { Id = 5, FId = 7 }] });
        var body = Answer(200, """{"jsonrpc":"2.0","error":"","result":{"MatchId":17}}""", out var signature);
        Assert.Equal("""{"jsonrpc":"2.0","id":0,"method":"ClankersMatchSecureApi.initMatch","params":[{"P":[{"Id":5,"FId":7}]}]}""", body);
        Assert.Equal(Convert.ToBase64String(HMACSHA256.HashData("secret"u8, Encoding.UTF8.GetBytes(body))), signature);
        long match = 0;
        init.Then(answer => match = answer.MatchId);
        Wait(() => match == 17);
    }

    [Fact]
    public void AReportThatFailsIsSentOnceMore()
    {
        JsonRpcApiFactory.Init(address, "");
        var api = new ClankersTrackingSecureApiWrapper(JsonRpcApiFactory.Create<ClankersTrackingSecureApi>());
        string? outcome = null;
        api.DgsStart(1, 2, 3).Finished(_ => outcome = "sent", error => outcome = error.Message);
        var first = Answer(503, "", out _);
        Assert.Equal(first, Answer(200, """{"result":{}}""", out _));
        Wait(() => outcome == "sent");

        api.DgsGameStart(1, 2, 3, "A").Finished(null, error => outcome = error.Message);
        Answer(503, "", out _);
        Answer(503, "", out _);
        Wait(() => outcome != "sent");
        Assert.Contains("503", outcome, StringComparison.Ordinal);
    }

    [Theory]
    [InlineData(200, """{"error":"no"}""", JsonRpcErrorType.RpcError, "no")]
    [InlineData(200, """{"error":{"code":-1,"message":"no"}}""", JsonRpcErrorType.RpcError, "no")]
    [InlineData(503, "", JsonRpcErrorType.HttpError, "503")]
    [InlineData(200, "<html>", JsonRpcErrorType.UnknownError, "read")]
    [InlineData(0, "", JsonRpcErrorType.NetworkError, "")]
    public void WhateverGoesWrongRejects(int status, string answer, JsonRpcErrorType type, string message)
    {
        JsonRpcApiFactory.Init(address, "");
        if (status == 0)
        {
            server.Stop();
        }

        JsonRpcException? error = null;
        JsonRpcApiFactory.Create<ClankersMatchSecureApi>().PostMatchResults(new()).Catch(exception => error = (JsonRpcException)exception);
        if (status != 0)
        {
            Answer(status, answer, out var signature);
            Assert.Null(signature);
        }

        Wait(() => error is not null);
        Assert.Equal(type, error!.ErrorType);
        Assert.Contains(message, error.Message, StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("")]
    [InlineData("ftp://host/")]
    [InlineData("/servers/17")]
    public void OnlyTheWebTakesCalls(string url) => Assert.Throws<ArgumentException>(() => JsonRpcApiFactory.Init(url, "secret"));

    private string Answer(int status, string text, out string? signature)
    {
        var asked = server.GetContextAsync();
        Wait(() => asked.IsCompleted);
        var context = asked.Result;
        signature = context.Request.Headers["x-zell-request-signature"];
        using var reader = new StreamReader(context.Request.InputStream);
        var body = reader.ReadToEnd();
        context.Response.StatusCode = status;
        context.Response.Close(Encoding.UTF8.GetBytes(text), willBlock: true);
        return body;
    }

    private void Wait(Func<bool> isDone)
    {
        for (var i = 0; i < 20_000 && !isDone(); i++)
        {
            runtime.RunFrame(1 / 60f);
            Thread.Sleep(1);
        }

        Assert.True(isDone());
    }
}
